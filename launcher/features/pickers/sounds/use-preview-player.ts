import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { playAudioWithRetry } from '../../sound/remote-sound.ts';

export interface PreviewPlayer {
  /** The key of the preview that plays. */
  playing: string | null;
  /** Seconds played, and the length; 0 until known. */
  at: number;
  dur: number;
  /** Starts this preview, or stops it when it is the one playing. */
  toggle(key: string, url: string, volume?: number): void;
  stop(): void;
}

const SILENT = { playing: null, at: 0, dur: 0 };

/** Stops the window's one preview, whichever player started it. */
let stopAny: (() => void) | undefined;

/** One preview at a time; it ends with the view that started it. */
export function usePreviewPlayer(): PreviewPlayer {
  const [state, setState] = useState<Pick<PreviewPlayer, 'playing' | 'at' | 'dur'>>(SILENT);
  const current = useRef<{ key: string; audio: HTMLAudioElement } | null>(null);

  const stop = useCallback(() => {
    current.current?.audio.pause();
    current.current = null;
    setState(SILENT);
  }, []);
  useEffect(() => stop, [stop]);

  const toggle = useCallback(
    (key: string, url: string, volume = 1) => {
      if (current.current?.key === key) return stop();
      stopAny?.();
      stopAny = stop;
      const isCurrent = (): boolean => current.current?.audio === audio;
      const finish = () => isCurrent() && stop();
      const audio = playAudioWithRetry(url, volume, { onEnded: finish, onFailed: finish });
      audio.addEventListener('timeupdate', () => {
        if (!isCurrent()) return;
        setState({
          playing: key,
          at: audio.currentTime,
          dur: Number.isFinite(audio.duration) ? audio.duration : 0,
        });
      });
      current.current = { key, audio };
      setState({ playing: key, at: 0, dur: 0 });
    },
    [stop],
  );

  return useMemo(() => ({ ...state, toggle, stop }), [state, toggle, stop]);
}
