import { useQuery } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';
import { authOpts } from '#launcher/data/account.ts';
import { api } from '#launcher/data/api.ts';
import { useSoundOverlapSettings } from '#launcher/data/effects.ts';
import { queryClient } from '#launcher/data/query-client.ts';
import { ttsOpts } from '#launcher/data/tts.ts';
import { createLiveSounds } from '#launcher/features/sound/live-sounds.ts';
import { createTtsPlayer } from '#launcher/features/sound/tts-player.ts';
import { compileBlockedWords, findBlockedWord } from '#shared/tts/blocked-words.ts';
import { takeRendererCrash } from './start/crash-record.ts';

function isNotBlocked(text: string): boolean {
  const { blockedWords = [] } = queryClient.getQueryData(ttsOpts.settings.queryKey) ?? {};
  return findBlockedWord(text, compileBlockedWords(blockedWords)) === null;
}

/**
 * Plays what the stream sets off, whatever the window shows: a streamer in their game hears it before they see that
 * something is wrong here.
 */
export function StreamSounds() {
  const { data: account } = useQuery({ ...authOpts.me, enabled: false });
  // After a crash nobody asks who is signed in, but the stream still has its rules.
  const streamer = takeRendererCrash() ? 'unknown' : account?.user.id;
  const { data: settings } = useSoundOverlapSettings(Boolean(streamer));
  const currentSettings = useEffectEvent(() => (streamer ? settings : undefined));

  useEffect(() => api.onLivePlayAudio(createLiveSounds(() => currentSettings())), []);

  // What waits to be said ends with the sign-in.
  useEffect(() => {
    if (!streamer) return;
    const createPlayer = () =>
      createTtsPlayer({
        mayBegin: isNotBlocked,
        onIssue: (issue) => api.reportTtsPlaybackIssue(issue),
      });
    let player = createPlayer();
    const ends = [
      api.onTtsPlay((clip) => player.enqueue(clip)),
      api.onTtsStop(() => {
        player.dispose();
        player = createPlayer();
      }),
    ];
    return () => {
      for (const end of ends) end();
      player.dispose();
    };
  }, [streamer]);
  return null;
}
