import { useEffect, useRef, useState } from 'react';
import { IpcError } from '#launcher/data/ipc-error.ts';
import { makeSpeech } from '#launcher/data/tts.ts';
import { t } from '#launcher/kit/text.ts';
import { playClip } from './play-clip.ts';

/** Where a failure shows: on the stage, or in the voice chooser. */
type Scope = 'main' | 'chooser';

interface PreviewRequest {
  /** Names the control that shows "Stop" meanwhile. */
  key: string;
  voice: string;
  /** A test sentence unless given. */
  text?: string;
  scope?: Scope;
}

export interface Preview {
  /** The preview that is being made or plays. */
  playingKey: string | null;
  error: { scope: Scope; message: string } | null;
  play(request: PreviewRequest): void;
  /** Stops the preview of that key if it is the current one, and plays it otherwise. */
  toggle(request: PreviewRequest): void;
  /** Stops a preview of that scope, and forgets its failure. */
  leave(scope: Scope): void;
}

const whyNotMade = (error: unknown): string =>
  error instanceof IpcError
    ? t("Couldn't make the preview: {message}", { message: error.message })
    : t("Couldn't make the preview. Try again in a moment.");

/** One preview at a time. `volume` is asked when the speech has arrived. */
export function usePreview(volume: () => number): Preview {
  const current = useRef<{ scope: Scope; control: AbortController } | null>(null);
  const [playingKey, setPlayingKey] = useState<string | null>(null);
  const [error, setError] = useState<Preview['error']>(null);
  useEffect(() => () => current.current?.control.abort(), []);

  function stopPreview(): void {
    current.current?.control.abort();
    current.current = null;
    setPlayingKey(null);
  }

  /** Resolves to why nothing could be heard, or to null. */
  async function speak(text: string, voice: string, stopped: AbortSignal): Promise<string | null> {
    let audio: string;
    try {
      audio = await makeSpeech(text, voice);
    } catch (failure) {
      return whyNotMade(failure);
    }
    if (stopped.aborted) return null;
    return playClip(audio, volume(), stopped).then(
      () => null,
      () => t("Couldn't play the preview. Check your sound output, then try again."),
    );
  }

  function play({ key, voice, text, scope = 'main' }: PreviewRequest): void {
    stopPreview();
    const control = new AbortController();
    current.current = { scope, control };
    setPlayingKey(key);
    setError(null);
    const spoken = text ?? t('Hello, this is a test of the text to speech voice.');
    void speak(spoken, voice, control.signal).then((message) => {
      if (control.signal.aborted) return;
      stopPreview();
      if (message) setError({ scope, message });
    });
  }

  return {
    playingKey,
    error,
    play,
    toggle: (request) => (request.key === playingKey ? stopPreview() : play(request)),
    leave(scope) {
      if (current.current?.scope === scope) stopPreview();
      setError((shown) => (shown?.scope === scope ? null : shown));
    },
  };
}
