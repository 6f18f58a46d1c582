import { StatusText } from '#launcher/kit/status-text.tsx';

export interface LibraryStatus {
  label: string;
  tone: 'quiet' | 'warn' | 'ok' | 'new';
}

const TONES = { quiet: 'off', new: 'busy', warn: 'warn', ok: 'ok' } as const;

/** How a game stands, in a word or two. Live, good and warning have a dot; the others only with `dot`. */
export const StatusLabel = ({ label, tone, dot }: LibraryStatus & { dot?: boolean }) => (
  <StatusText tone={TONES[tone]} mark={dot || (tone !== 'quiet' && tone !== 'new') ? undefined : null}>
    {label}
  </StatusText>
);
