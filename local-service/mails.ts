import { join } from 'node:path';
import { writeFileAtomic } from '#node/files.ts';
import type { Clock } from '#shared/clock.ts';

export interface Mail {
  to: string;
  subject: string;
  text: string;
  at: string;
}

/** There is no mail server on the streamer's machine: mails are files that can be opened. */
export class Mails {
  readonly sent: Mail[] = [];
  /** Told of each mail; a person has to learn of it somehow. */
  onSent: (mail: Mail) => void = () => {};

  constructor(
    private readonly stateFolder: string,
    private readonly clock: Clock,
  ) {}

  async send(to: string, subject: string, text: string): Promise<void> {
    const at = new Date(this.clock.now()).toISOString();
    const mail = { to, subject, text, at };
    this.sent.push(mail);
    this.onSent(mail);
    const name = `${at.replace(/\D/g, '')}-${this.sent.length}.txt`;
    await writeFileAtomic(
      join(this.stateFolder, 'mails', name),
      `To: ${to}\nSubject: ${subject}\nDate: ${at}\n\n${text}\n`,
      { mode: 0o600 },
    );
  }
}
