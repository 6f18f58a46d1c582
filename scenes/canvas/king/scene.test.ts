/*
 * Checks which movements a change of state sets off in KingScene, and that they all end. Each case
 * starts from START, with 12 gifts already seen, moves to a second state and compares the floats,
 * the pulse and the old king; two seconds of play must then clear them.
 */
import { expect, test } from 'vitest';
import { play } from '../testing/play.ts';
import type { KingProps } from './scene.ts';
import { KingScene } from './scene.ts';

/**
 * `seq` also sets how many gifts `recent` holds, so going from 12 to 27 brings 15 new ones, one
 * more than the scene keeps.
 */
const propsOf = (reign: number, name: string, score: number, seq: number): KingProps => ({
  design: 'royal',
  title: '',
  showChallenger: true,
  words: { kingEmpty: '', kingNoChallenger: '', kingNext: '' },
  state: {
    stream: 's',
    seq,
    reign,
    king: { viewer: { name, avatar: null }, score },
    challengers: [],
    recent: Array.from({ length: seq }, (_, index) => ({ seq: index + 1, image: null, amount: 1 })),
    visible: true,
  },
});

const START = propsOf(3, 'Ava', 100, 12);

test.each([
  ['the same state', START, { floats: 0, pulse: 0, oldKing: undefined }],
  ['a gift of the king', propsOf(3, 'Ava', 101, 13), { floats: 1, pulse: 1, oldKing: undefined }],
  ['a new king', propsOf(4, 'Kai', 200, 27), { floats: 14, pulse: 0, oldKing: START.state.king }],
  ['a reset', propsOf(1, 'Kai', 1, 1), { floats: 0, pulse: 0, oldKing: null }],
])('what moves after %s', (_, props, expected) => {
  const scene = new KingScene(START);
  scene.update(START, true);
  scene.update(props, false);
  expect({ floats: scene.floats.length, pulse: scene.pulse, oldKing: scene.swap?.oldKing }).toEqual(expected);
  play(scene, 2);
  expect(scene).toMatchObject({ floats: [], pulse: 0, swap: null });
});
