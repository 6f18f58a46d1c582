// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest';
import { stubApi } from '#launcher/testing/render-page.tsx';
import { ok } from '#shared/result.ts';
import { initializeAudioOutput, listAudioOutputDevices, setConfiguredAudioOutput } from './audio-output.ts';
import { playAudioWithRetry } from './remote-sound.ts';
import { FakeAudio } from './testing/fake-audio.ts';

vi.stubGlobal('Audio', FakeAudio);

const URL = 'https://files.example/pop.mp3?v=2#t';
beforeEach(() => {
  vi.useFakeTimers({ now: 5 });
  FakeAudio.all = [];
  FakeAudio.missingDevices = [];
  setConfiguredAudioOutput(null);
});

function play() {
  const heard: string[] = [];
  playAudioWithRetry(URL, 7, {
    onEnded: () => heard.push('ended'),
    onFailed: () => heard.push('failed'),
  });
  return { audio: FakeAudio.all[0] as FakeAudio, heard };
}
const passed = () => vi.advanceTimersByTimeAsync(0);

test('sounds go to the stored device, and to the default one only while that is away', async () => {
  stubApi({ getAudioOutput: async () => ok({ deviceId: 'headset', label: null }) });
  await initializeAudioOutput();
  const devices: string[] = [];
  for (const missing of [[], ['headset'], []]) {
    FakeAudio.missingDevices = missing;
    FakeAudio.all = [];
    const { audio } = play();
    await passed();
    devices.push(audio.sinkId);
  }
  expect(devices).toEqual(['headset', '', 'headset']);
});

test('a file that fails is asked for once more past every cache, and then given up', async () => {
  const { audio, heard } = play();
  audio.fail();
  expect(audio.starts.map(([src]) => src)).toEqual([URL, 'https://files.example/pop.mp3?v=2&cb=5#t']);
  expect(heard).toEqual([]);
  audio.fail();
  audio.fail();
  audio.playToEnd();
  expect(heard).toEqual(['failed']);
  expect(audio.volume).toBe(1);
});

test('a second try that succeeds counts', () => {
  const { audio, heard } = play();
  audio.fail();
  audio.playToEnd();
  expect(heard).toEqual(['ended']);
});

test.each([
  ['while its device is being set', 'headset', async () => {}],
  ['before the second try', null, passed],
])('a sound that is paused %s stays silent', async (_, device, wait) => {
  setConfiguredAudioOutput(device);
  const { audio, heard } = play();
  await wait();
  audio.pause();
  await passed();
  audio.fail();
  await passed();
  expect(audio.isPlaying).toBe(false);
  expect(audio.starts).toHaveLength(device ? 0 : 1);
  expect(heard).toEqual([]);
});

test('devices without a name are numbered, and the default one is no choice', async () => {
  const device = (deviceId: string, label = '', kind = 'audiooutput') => ({ deviceId, label, kind });
  const found = [
    device('default', 'Default'),
    device('mic', 'Mic', 'audioinput'),
    device('a'),
    device('b', 'TV'),
    device('c'),
  ];
  vi.stubGlobal('navigator', { mediaDevices: { enumerateDevices: async () => found } });
  expect(await listAudioOutputDevices()).toEqual([
    { deviceId: 'a', label: 'Audio output 1' },
    { deviceId: 'b', label: 'TV' },
    { deviceId: 'c', label: 'Audio output 2' },
  ]);
  vi.stubGlobal('navigator', {});
  expect(await listAudioOutputDevices()).toEqual([]);
});
