/*
 * Wraps FileDrop with a prompt in which the "{choose}" slot becomes a button, so files can be
 * dropped or picked. A running upload takes precedence over the hover text.
 */
import type { ReactNode } from 'react';
import { FileDrop } from '#launcher/kit/file-drop.tsx';
import { rich } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';

interface Props {
  /** Translated, with "{choose}" where the link goes. */
  text: string;
  chooseLabel: string;
  busy: boolean;
  size?: 'normal' | 'large';
  onChoose: () => void;
  onFiles: (files: File[]) => void;
  /** The second line. */
  children: ReactNode;
}

/**
 * `zone` keeps `busy`, `size` and `onFiles`, which go on to FileDrop as they are.
 */
export function SoundDrop({ text, chooseLabel, onChoose, children, ...zone }: Props) {
  const t = useT();
  const choose = (
    <button type="button" onClick={onChoose}>
      {chooseLabel}
    </button>
  );
  return (
    <FileDrop {...zone}>
      {(isOver) => (
        <>
          <b>{zone.busy ? t('Uploading…') : isOver ? t('Drop to add it') : rich(text, { choose })}</b>
          {children}
        </>
      )}
    </FileDrop>
  );
}
