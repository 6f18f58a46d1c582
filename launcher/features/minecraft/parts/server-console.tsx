import type { FormEvent } from 'react';
import { useLayoutEffect, useRef, useState } from 'react';
import { useMcSendConsole } from '#launcher/data/minecraft.ts';
import { Button } from '#launcher/kit/button.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { useT } from '#launcher/kit/text.ts';
import styles from './parts.module.css';

const AT_END_PX = 8;

/** Follows the newest line, unless the streamer has scrolled up to read. */
function Log({ text }: { text: string }) {
  const t = useT();
  const box = useRef<HTMLDivElement>(null);
  const follows = useRef(true);
  useLayoutEffect(() => {
    if (text && follows.current && box.current) box.current.scrollTop = box.current.scrollHeight;
  }, [text]);
  return (
    <div
      ref={box}
      className={styles.log}
      role="log"
      aria-label={t('Console')}
      aria-live="off"
      onScroll={({ currentTarget: { scrollHeight, scrollTop, clientHeight } }) => {
        follows.current = scrollHeight - scrollTop - clientHeight < AT_END_PX;
      }}
    >
      {text || t("The server's log shows here once it starts.")}
    </div>
  );
}

interface Props {
  gameId: string;
  logs: readonly string[];
  running: boolean;
}

/** The server's log, and a line to type commands in. */
export function ServerConsole({ gameId, logs, running }: Props) {
  const t = useT();
  const send = useMcSendConsole();
  const [typed, setTyped] = useState('');
  const command = typed.trim();

  function submit(event: FormEvent): void {
    event.preventDefault();
    send.mutate({ gameId, command });
    setTyped('');
  }

  return (
    <form className={styles.console} onSubmit={submit}>
      <Log text={logs.join('\n')} />
      <TextInput
        label={t('Server command')}
        placeholder={t('Enter server command...')}
        disabled={!running}
        value={typed}
        onChange={setTyped}
      />
      <Button type="submit" look="primary" disabled={!running || !command}>
        {t('Send')}
      </Button>
    </form>
  );
}
