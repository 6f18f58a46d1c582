// Each shape is drawn once, here, and the sets only name it. A shape that one page alone uses stays in that page's set.
import type { Drawing } from './drawing.tsx';

/**
 * A subpath of length .01 shows only its round caps, so a dot is as wide as its stroke: 2.6 here,
 * against the 1.75 it would inherit from the `svg`. `drawShape` spreads the width onto this one
 * path, leaving the rest of the drawing thin.
 */
const dots = (path: string, strokeWidth = 2.6) => ({ path, strokeWidth });
/**
 * One outline for the three clouds, so they stay congruent; moving it means moving the marks
 * inside `cloudAlert` and `cloudOk` too.
 */
const CLOUD = 'M7.2 18.5a4.2 4.2 0 0 1-.6-8.4 5.8 5.8 0 0 1 11.2 1.2 3.7 3.7 0 0 1-.3 7.2z';

/**
 * The ring is two half arcs of radius 8.5 around (12, 12), down 17 and back up. Writing it into
 * the path keeps the drawing a single string.
 */
export const alertCircle: Drawing = 'M12 3.5a8.5 8.5 0 1 1 0 17 8.5 8.5 0 0 1 0-17zM12 7.8v5M12 16.1h.01';
export const arrowRight: Drawing = 'M4.5 12h15M13.5 6l6 6-6 6';
export const arrowUpRight: Drawing = 'M8 16L18.5 5.5M10 5.5h8.5V14';
export const bang: Drawing = 'M12 5v9M12 18.7h.01';
export const bell: Drawing = 'M6.5 16.5V11a5.5 5.5 0 0 1 11 0v5.5l1.5 1.5H5zM10 20.5h4';
export const bolt: Drawing = 'M13 3.3L5.3 13.3h5.6L10 20.7l8.7-10.5h-5.9z';
/**
 * For filled use: `bolt` is a bare outline, while this one carries its own rounded corners because
 * a fill has no line joins.
 */
export const boltSolid: Drawing =
  'M13 2.5L4.7 13.2a.9.9 0 0 0 .7 1.4h5l-1.3 6.2c-.2 1 1 1.5 1.6.8L19.3 11a.9.9 0 0 0-.7-1.4h-5l1.1-6.3c.2-1-1.1-1.6-1.7-.8z';
export const broom: Drawing =
  'M19.5 4.5l-7 7M9.8 9.3l4.9 4.9M10.5 8.7c-2 2.6-4.4 4-7 4.3l7.5 7.5c.3-2.6 1.7-5 4.3-7M7.3 16.7l2-2';
export const bug: Drawing = [
  'M8.3 9.5a3.7 3.7 0 0 1 7.4 0M7.3 9.5h9.4v5a4.7 4.7 0 0 1-9.4 0zM12 9.5v9.7',
  'M9.3 6.7L7.7 4.5M14.7 6.7l1.6-2.2M7.3 13.3H3.8M20.2 13.3h-3.5M7.4 10.3L4.6 8.6M16.6 10.3l2.8-1.7M8 17.3l-2.8 2M16 17.3l2.8 2',
];
export const bulb: Drawing =
  'M9.3 17.2v-1.1c0-.8-.5-1.5-1.1-2.1a5.7 5.7 0 1 1 7.6 0c-.6.6-1.1 1.3-1.1 2.1v1.1zM10 20.3h4';
/**
 * Five numbers are a box: from (4, 5.3), 16 wide and 14.7 high, it ends at (20, 20). The `Drawing`
 * type is needed here, as the array would otherwise widen to `number[]` and no longer count as a
 * shape.
 */
export const calendar: Drawing = [
  [4, 5.3, 16, 14.7, 2.4],
  'M4 10h16M8.3 3.5v3.6M15.7 3.5v3.6M8.3 14h2M13.7 14h2',
];
export const capsLock: Drawing = 'M12 3.8l7.3 7.5h-3.7v4.2H8.4v-4.2H4.7zM8.4 19.5h7.2';
export const cards: Drawing = [
  [8.5, 4, 11, 14, 2.2],
  'M5.5 7.5l-1.3.5a1.5 1.5 0 0 0-.9 1.9l3.4 9.3a1.5 1.5 0 0 0 1.9.9l3-1.1',
];
/**
 * Without the annotation its type stays a string, so it also fits where only path data is
 * accepted, such as the `d` of a path.
 */
export const cast =
  'M3 8V7a2 2 0 0 1 2-2h14a2 2 0 0 1 2 2v10a2 2 0 0 1-2 2h-6M3 12a7 7 0 0 1 7 7M3 15.5A3.5 3.5 0 0 1 6.5 19M3 19h.01';
export const chat: Drawing =
  'M6.3 4.8h11.4A2.3 2.3 0 0 1 20 7.1v7.6a2.3 2.3 0 0 1-2.3 2.3H11l-4.3 3.5V17h-.4A2.3 2.3 0 0 1 4 14.7V7.1a2.3 2.3 0 0 1 2.3-2.3z';
export const check: Drawing = 'M5 12.6l4.6 4.6L19 7.8';
export const chevronDown: Drawing = 'M6 9.5l6 6 6-6';
export const chevronLeft: Drawing = 'M14.5 6l-6 6 6 6';
export const chevronRight: Drawing = 'M9.5 6l6 6-6 6';
export const chevronUp: Drawing = 'M6 14.5l6-6 6 6';
export const clock: Drawing = [[12, 12, 8.7], 'M12 7.2V12l3.2 2'];
export const cloud: Drawing = CLOUD;
/**
 * The object form puts a class on the mark alone, so a stylesheet can style it apart from the
 * cloud.
 */
export const cloudAlert: Drawing = [CLOUD, { path: 'M12 10.7v2.9M12 16h.01', className: 'qsys-acc' }];
export const cloudOk: Drawing = [CLOUD, 'M9.2 13.9l2 2 3.7-3.8'];
/**
 * The rear sheet starts at (15.3, 8.7) and ends at (8.7, 15.3), both on the front sheet's edge, so
 * no line runs through the front one.
 */
export const copy: Drawing = [
  [8.7, 8.7, 11.3, 11.3, 2.3],
  'M15.3 8.7V6.3A2.3 2.3 0 0 0 13 4H6.3A2.3 2.3 0 0 0 4 6.3V13a2.3 2.3 0 0 0 2.3 2.3h2.4',
];
export const crown: Drawing = 'M4 8l3.3 10h9.4L20 8l-4.6 3.5L12 5.5l-3.4 6z';
export const diamond: Drawing =
  'M7.3 4.8h9.4l4 5L12 20 3.3 9.8zM3.3 9.8h17.4M12 20L8.5 9.8l2-5M12 20l3.5-10.2-2-5';
export const dice: Drawing = [
  [4, 4, 16, 16, 3.4],
  dots('M8.5 8.5h.01M15.5 8.5h.01M12 12h.01M8.5 15.5h.01M15.5 15.5h.01'),
];
/**
 * Drawn to be filled. The two small loops run clockwise and the outer contour the other way, so
 * the default nonzero rule leaves them as holes; reversing one would fill it in.
 */
export const discord: Drawing =
  'M19.3 5.3A16.5 16.5 0 0 0 15.2 4l-.6 1.2a15.3 15.3 0 0 0-5.2 0L8.8 4a16.5 16.5 0 0 0-4.1 1.3C2.1 9.2 1.4 13 1.7 16.7A16.6 16.6 0 0 0 6.8 19.3l1.2-1.8-1.8-.9.5-.4a11.9 11.9 0 0 0 10.6 0l.5.4-1.8.9 1.2 1.8a16.6 16.6 0 0 0 5.1-2.6c.4-4.3-.7-8-3-11.4zM8.7 14.4c-1 0-1.8-.9-1.8-2.1s.8-2.1 1.8-2.1 1.9 1 1.8 2.1c0 1.2-.8 2.1-1.8 2.1zm6.6 0c-1 0-1.8-.9-1.8-2.1s.8-2.1 1.8-2.1 1.8 1 1.8 2.1c0 1.2-.8 2.1-1.8 2.1z';
export const doc: Drawing = [
  'M13.5 3.5H7.6a2 2 0 0 0-2 2v13a2 2 0 0 0 2 2h8.8a2 2 0 0 0 2-2V8.4z',
  'M13.5 3.5v4.9h4.9M9 12.8h6M9 16.3h4',
];
export const download: Drawing = 'M12 4.2v10.6M7.3 10.3l4.7 4.7 4.7-4.7M5 19.5h14';
export const edit: Drawing =
  'M13.8 6.2l4 4M4.5 19.5l.9-4.3L15.7 4.9a2.3 2.3 0 0 1 3.2 0l.2.2a2.3 2.3 0 0 1 0 3.2L8.8 18.6z';
export const enter: Drawing = 'M19.2 5.5v4.8a3 3 0 0 1-3 3H5.2M9 9.2l-4.1 4.1L9 17.4';
export const externalLink: Drawing =
  'M10.5 5.2H6.9a2.2 2.2 0 0 0-2.2 2.2v9.7a2.2 2.2 0 0 0 2.2 2.2h9.7a2.2 2.2 0 0 0 2.2-2.2v-3.6M14.2 4.2h5.6v5.6M19.4 4.6l-8 8';
export const eye: Drawing = [
  'M2.8 12c2.2-4.2 5.3-6.3 9.2-6.3s7 2.1 9.2 6.3c-2.2 4.2-5.3 6.3-9.2 6.3S5 16.2 2.8 12z',
  [12, 12, 2.8],
];
/**
 * Cut into separate strokes that leave gaps in the outline, rather than `eye` with a line on top;
 * a change to `eye` has to be redone here by hand.
 */
export const eyeOff: Drawing = [
  'M6.3 7.2A13 13 0 0 0 2.8 12c2.2 4.2 5.3 6.3 9.2 6.3 1.8 0 3.4-.4 4.8-1.3M10 5.9a9.5 9.5 0 0 1 2-.2c3.9 0 7 2.1 9.2 6.3a15 15 0 0 1-2 2.9',
  'M10 10a2.8 2.8 0 0 0 4 4M4 4l16 16',
];
export const folder: Drawing =
  'M3.7 7.2a2 2 0 0 1 2-2h3.4a2 2 0 0 1 1.5.7l1.4 1.6h6.3a2 2 0 0 1 2 2v7.3a2 2 0 0 1-2 2H5.7a2 2 0 0 1-2-2z';
export const gamepad: Drawing =
  'M7.5 6.5h9a4.7 4.7 0 0 1 4.6 3.8l1 4.9a3 3 0 0 1-5.2 2.5l-1.7-2H8.8l-1.7 2a3 3 0 0 1-5.2-2.5l1-4.9a4.7 4.7 0 0 1 4.6-3.8zM6.3 11.2h3.4M8 9.5v3.4M15.5 12.5h.01M17.5 10h.01';
export const gear: Drawing = [
  'M9.5 5.9L9.9 3.8h4.2l.4 2.1a6.6 6.6 0 0 1 1.5.9l2-.7 2.1 3.6-1.6 1.4a6.6 6.6 0 0 1 0 1.8l1.6 1.4-2.1 3.6-2-.7a6.6 6.6 0 0 1-1.5.9l-.4 2.1H9.9l-.4-2.1a6.6 6.6 0 0 1-1.5-.9l-2 .7-2.1-3.6 1.6-1.4a6.6 6.6 0 0 1 0-1.8L3.9 9.7 6 6.1l2 .7a6.6 6.6 0 0 1 1.5-.9z',
  [12, 12, 2.7],
];
export const ghost: Drawing =
  'M5.5 19.8v-9.3a6.5 6.5 0 0 1 13 0v9.3l-2.2-1.7-2.1 1.7-2.2-1.7-2.2 1.7-2.1-1.7zM9.7 11h.01M14.3 11h.01';
export const gift: Drawing =
  'M4 8.5h16v4H4zM5.7 12.5v6.2c0 .8.6 1.5 1.5 1.5h9.6c.9 0 1.5-.7 1.5-1.5v-6.2M12 8.5v11.7M12 8.5C11.2 5.6 9.8 4 8.2 4a2.2 2.2 0 0 0 0 4.5zM12 8.5C12.8 5.6 14.2 4 15.8 4a2.2 2.2 0 0 1 0 4.5z';
export const globe: Drawing = [
  [12, 12, 8.5],
  'M3.5 12h17M12 3.5c2.3 2.3 3.5 5.1 3.5 8.5s-1.2 6.2-3.5 8.5c-2.3-2.3-3.5-5.1-3.5-8.5S9.7 5.8 12 3.5z',
];
export const heart: Drawing =
  'M12 19.8C6.3 15.8 3.5 12.5 3.5 9.3a4.5 4.5 0 0 1 8.5-2.1 4.5 4.5 0 0 1 8.5 2.1c0 3.2-2.8 6.5-8.5 10.5z';
export const help: Drawing =
  'M12 3.5a8.5 8.5 0 1 1 0 17 8.5 8.5 0 0 1 0-17zM9.6 9.6a2.5 2.5 0 1 1 3.6 2.2c-.8.4-1.2.9-1.2 1.8M12 16.4h.01';
export const home: Drawing =
  'M4 11l8-7 8 7v7.5a1.8 1.8 0 0 1-1.8 1.8H5.8A1.8 1.8 0 0 1 4 18.5zM9.5 20.3v-5.5h5v5.5';
export const image: Drawing =
  'M5.5 5h13A1.5 1.5 0 0 1 20 6.5v11a1.5 1.5 0 0 1-1.5 1.5h-13A1.5 1.5 0 0 1 4 17.5v-11A1.5 1.5 0 0 1 5.5 5zM4.5 16.5l4.5-4.5 3.5 3.5 2.5-2.5 4.5 4M15.5 9h.01';
export const importTray: Drawing =
  'M12 4v10.5M7.8 10.5l4.2 4.2 4.2-4.2M4.5 15v2.8A2.2 2.2 0 0 0 6.7 20h10.6a2.2 2.2 0 0 0 2.2-2.2V15';
export const inbox: Drawing =
  'M4 13.5l2.6-7.4a2 2 0 0 1 1.9-1.3h7a2 2 0 0 1 1.9 1.3L20 13.5v3.9a2 2 0 0 1-2 2H6a2 2 0 0 1-2-2zM4 13.5h4.5l1.3 2.4h4.4l1.3-2.4H20';
export const info: Drawing = [[12, 12, 8.5], 'M12 11.3v4.9M12 7.9h.01'];
export const key: Drawing = [[8.2, 15.8, 4.2], 'M11.2 12.8l8.3-8.3M16.2 7.8l2.9 2.9M13.6 10.4l1.8 1.8'];
export const keyboard: Drawing = [
  [3, 6, 18, 12, 2.3],
  'M7 10h.01M10.3 10h.01M13.7 10h.01M17 10h.01M8.5 14h7',
];
export const layers: Drawing =
  'M12 3.8l8.5 4.4L12 12.6 3.5 8.2zM3.8 12.3L12 16.5l8.2-4.2M3.8 16.2L12 20.4l8.2-4.2';
/**
 * React keys come from the joined numbers, so two boxes in one drawing must differ somewhere; here
 * it is x, 4.2 and 13.5.
 */
export const library: Drawing = [
  [4.2, 4, 6.3, 16, 1.7],
  [13.5, 4, 6.3, 16, 1.7],
];
/**
 * Each half is the other turned by 180 degrees about (12, 12): (10, 13.6) becomes (14, 10.4). Edit
 * both together to keep it symmetrical.
 */
export const link: Drawing = [
  'M10 13.6a4 4 0 0 0 5.8.3l3-3a4 4 0 0 0-5.7-5.7l-1.6 1.6',
  'M14 10.4a4 4 0 0 0-5.8-.3l-3 3a4 4 0 0 0 5.7 5.7l1.6-1.6',
];
export const lock: Drawing =
  'M7.5 10.5h9a2 2 0 0 1 2 2V18a2 2 0 0 1-2 2h-9a2 2 0 0 1-2-2v-5.5a2 2 0 0 1 2-2zM8.5 10.5V7.7a3.5 3.5 0 0 1 7 0v2.8';
export const logout: Drawing =
  'M10 4.5H7A2.2 2.2 0 0 0 4.8 6.7v10.6A2.2 2.2 0 0 0 7 19.5h3M10 12h9.5M16 8.5l3.5 3.5-3.5 3.5';
export const mail: Drawing = [[3.5, 5.5, 17, 13, 2.4], 'M4.2 7.2l6.6 5.1a2 2 0 0 0 2.4 0l6.6-5.1'];
export const megaphone: Drawing =
  'M4 10v4a1 1 0 0 0 1 1h2.5l9 4.2V4.8L7.5 9H5a1 1 0 0 0-1 1zM7.5 15l1.2 4.5h2.6L10.3 16M19.5 9.5a4 4 0 0 1 0 5';
export const minus: Drawing = 'M5 12h14';
/**
 * An object is a shape but not a drawing, so even a single one needs the array around it. The
 * stroke of 3 makes these dots heavier than `dots` does by default.
 */
export const more: Drawing = [{ path: 'M5.5 12h.01M12 12h.01M18.5 12h.01', strokeWidth: 3 }];
export const music: Drawing =
  'M9 17.5V6.3l10-2.3v11.3M9 17.5a2.6 2.6 0 1 1-5.2 0 2.6 2.6 0 0 1 5.2 0zM19 15.3a2.6 2.6 0 1 1-5.2 0 2.6 2.6 0 0 1 5.2 0z';
/**
 * The speaker is the same outline as in `sound`, so swapping the two icons changes only what is
 * right of it.
 */
export const mute: Drawing = 'M4 9.5v5h3.5l4.5 4v-13l-4.5 4zM16 9.7l4.6 4.6M20.6 9.7L16 14.3';
/**
 * The links stop just short of the circles, which aren't filled and wouldn't hide a line: the
 * lowest one runs from 8.2 to 15.8, between rims at 8.1 and 15.9.
 */
export const nodes: Drawing = [
  [12, 5.5, 2.3],
  [5.8, 17.5, 2.3],
  [18.2, 17.5, 2.3],
  'M10.9 7.6l-4 7.8M13.1 7.6l4 7.8M8.2 17.5h7.6',
];
export const onAir: Drawing = [
  [12, 12, 1.8],
  'M8.3 15.7a5.2 5.2 0 0 1 0-7.4M15.7 8.3a5.2 5.2 0 0 1 0 7.4M5.4 18.6a9.3 9.3 0 0 1 0-13.2M18.6 5.4a9.3 9.3 0 0 1 0 13.2',
];
export const pause: Drawing = [
  [6.5, 5, 4.1, 14, 1.4],
  [13.4, 5, 4.1, 14, 1.4],
];
export const pin: Drawing =
  'M12 20.5c4.3-4.2 6.5-7.6 6.5-10.3a6.5 6.5 0 0 0-13 0c0 2.7 2.2 6.1 6.5 10.3zM12 7.8a2.4 2.4 0 1 1 0 4.8 2.4 2.4 0 0 1 0-4.8z';
export const play: Drawing =
  'M7.5 5.4v13.2a.8.8 0 0 0 1.2.7l10.6-6.6a.8.8 0 0 0 0-1.4L8.7 4.7a.8.8 0 0 0-1.2.7z';
export const plus: Drawing = 'M12 5v14M5 12h14';
export const power: Drawing = 'M12 3.7v7.5M16.8 6.6a7.7 7.7 0 1 1-9.6 0';
export const refresh: Drawing = 'M19.6 12a7.6 7.6 0 1 1-2.3-5.4l2.5 2.4M19.8 4.4V9h-4.6';
export const reloadWindow: Drawing = [
  [3.5, 4.5, 17, 15, 2.6],
  'M3.5 8.3h17M14.7 12.3a3.2 3.2 0 1 0 .3 2.8M15.2 10.9v1.9h-1.9',
];
export const reply: Drawing = 'M9.5 6L4.5 11l5 5M4.5 11H14a5.5 5.5 0 0 1 5.5 5.5V18';
export const restart: Drawing = 'M4.5 12a7.5 7.5 0 1 0 2.3-5.4L4.3 9M4.3 4.5V9h4.5';
export const search: Drawing = 'M10.8 4.3a6.5 6.5 0 1 1 0 13 6.5 6.5 0 0 1 0-13zM15.5 15.5l4.5 4.5';
export const send: Drawing = 'M20 4L10.5 13.5M20 4l-6 16.5-3.5-7L3.5 10z';
export const server: Drawing = [[4, 4.3, 16, 6.6, 2], [4, 13.1, 16, 6.6, 2], 'M7.7 7.6h.01M7.7 16.4h.01'];
export const share: Drawing =
  'M12 15V4M8 7.8L12 3.8l4 4M5 13v5a2.2 2.2 0 0 0 2.2 2.2h9.6A2.2 2.2 0 0 0 19 18v-5';
export const shield: Drawing = [
  'M12 3.5l7 2.6v5.3c0 4.4-2.7 7.5-7 9.1-4.3-1.6-7-4.7-7-9.1V6.1z',
  'M9 12l2.2 2.2L15.2 10',
];
/**
 * Each track is interrupted by its knob: the upper one stops at 12.5 and resumes at 17.5, the
 * edges of a circle of radius 2.5 around x = 15.
 */
export const sliders: Drawing =
  'M4 7.5h8.5M17.5 7.5H20M15 5a2.5 2.5 0 1 1 0 5 2.5 2.5 0 0 1 0-5zM4 16.5h2.5M11.5 16.5H20M9 14a2.5 2.5 0 1 1 0 5 2.5 2.5 0 0 1 0-5z';
export const sort: Drawing = 'M7.5 5v14M4 15.5L7.5 19l3.5-3.5M16.5 19V5M13 8.5L16.5 5 20 8.5';
export const sound: Drawing =
  'M4 9.5v5h3.5l4.5 4v-13l-4.5 4zM15.5 9a4.3 4.3 0 0 1 0 6M18.2 6.5a7.8 7.8 0 0 1 0 11';
export const spark: Drawing = [
  'M10.5 4.5c.8 4.3 2.7 6.2 7 7-4.3.8-6.2 2.7-7 7-.8-4.3-2.7-6.2-7-7 4.3-.8 6.2-2.7 7-7z',
  'M18.5 3.8v3.6M16.7 5.6h3.6',
];
export const star: Drawing = 'M12 3.8l2.5 5.3 5.8.8-4.2 4.1 1 5.8-5.1-2.8-5.1 2.8 1-5.8L3.7 9.9l5.8-.8z';
/**
 * The outer array matters: without it the five numbers would be taken for five shapes instead of
 * one box.
 */
export const stop: Drawing = [[6, 6, 12, 12, 2.5]];
export const supportChat: Drawing =
  'M12 4a8 8 0 0 1 0 16c-1.3 0-2.6-.3-3.7-.9L4.3 20l1-3.7A8 8 0 0 1 12 4zM8.5 12h.01M12 12h.01M15.5 12h.01';
export const swap: Drawing = 'M4 8h14.5M14.8 4.3L18.5 8l-3.7 3.7M20 16H5.5M9.2 12.3L5.5 16l3.7 3.7';
export const sync: Drawing =
  'M19.3 10.2A7.6 7.6 0 0 0 5.6 8M5 4.2V8.4h4.2M4.7 13.8A7.6 7.6 0 0 0 18.4 16M19 19.8v-4.2h-4.2';
export const tiktok =
  'M12.5 2.5h3.2c.2 2.4 1.9 4.2 4.3 4.5v3.2c-1.6 0-3.1-.5-4.3-1.4v6.8a6 6 0 1 1-6-6c.3 0 .6 0 .9.1v3.3a2.8 2.8 0 1 0 1.9 2.6z';
export const trash: Drawing =
  'M4.5 7h15M9.5 7V5.2c0-.7.5-1.2 1.2-1.2h2.6c.7 0 1.2.5 1.2 1.2V7M6.5 7l.8 11.2a2 2 0 0 0 2 1.8h5.4a2 2 0 0 0 2-1.8L17.5 7M10.2 11v5M13.8 11v5';
export const upload: Drawing = 'M12 15V4.4M7.3 9l4.7-4.7L16.7 9M5 19.5h14';
export const user: Drawing = [[12, 8.2, 3.9], 'M4.8 20a7.2 7.2 0 0 1 14.4 0'];
export const userPlus: Drawing =
  'M9.5 4.5a3.6 3.6 0 1 1 0 7.2 3.6 3.6 0 0 1 0-7.2zM2.8 19.5a6.7 6.7 0 0 1 13.4 0M18.5 7.5v6M15.5 10.5h6';
export const users: Drawing =
  'M9 5a3.4 3.4 0 1 1 0 6.8A3.4 3.4 0 0 1 9 5zM2.8 19.3a6.2 6.2 0 0 1 12.4 0M15.5 5.3a3.3 3.3 0 0 1 0 6.3M17.5 14a6 6 0 0 1 3.7 5.3';
export const wand: Drawing =
  'M4.5 19.5L14.5 9.5M12.3 7.3l4.4 4.4M17.5 3.5v3.4M15.8 5.2h3.4M19.5 12.5v2.5M18.3 13.7h2.5M8.5 4.5v2.5M7.3 5.7h2.5';
export const warning: Drawing = [
  'M10.7 4.9L3.3 17.6a1.5 1.5 0 0 0 1.3 2.3h14.8a1.5 1.5 0 0 0 1.3-2.3L13.3 4.9a1.5 1.5 0 0 0-2.6 0z',
  'M12 9.8v3.8M12 16.8h.01',
];
export const webhook: Drawing =
  'M6.5 16.1L8.7 5.9A3.35 3.35 0 1 1 14.3 9.1M12 6.6L19.7 13.6A3.35 3.35 0 1 1 14.2 16.8M17.5 16L7.6 19.2A3.35 3.35 0 1 1 7.5 12.8';
/**
 * Rim and hub fix the spokes: they run from radius 8.5 to radius 2, as in 3.5 to 10 for the top
 * one. The diagonals use points like (6, 6) and (10.6, 10.6), about 8.49 and 1.98 from the centre.
 * Changing either circle means reworking all eight.
 */
export const wheel: Drawing = [
  [12, 12, 8.5],
  [12, 12, 2],
  'M12 3.5V10M12 14v6.5M3.5 12H10M14 12h6.5M6 6l4.6 4.6M13.4 13.4L18 18M18 6l-4.6 4.6M10.6 13.4L6 18',
];
/**
 * The dot is a shape of its own because a stroke width applies to a whole path, and the arcs have
 * to stay thin.
 */
export const wifi: Drawing = [
  'M3.3 9.3a12.9 12.9 0 0 1 17.4 0M6.5 12.7a8.3 8.3 0 0 1 11 0M9.5 16a4 4 0 0 1 5 0',
  dots('M12 19h.01'),
];
/**
 * The arcs are broken off where the slash passes, so this is not `wifi` plus a line; the dot is
 * also half a unit higher, at 18.5.
 */
export const wifiOff: Drawing = [
  'M3.3 9.3A13 13 0 0 1 7.2 6.9M11 5.8a13 13 0 0 1 9.7 3.5M6.5 12.7a8.3 8.3 0 0 1 3.6-2.1M14.7 10.9c1 .4 2 1 2.8 1.8M4 4l16 16',
  dots('M12 18.5h.01'),
];
export const wrench: Drawing =
  'M16.1 4.6a5 5 0 0 0-6.2 5.9L4.4 16a2.55 2.55 0 0 0 3.6 3.6l5.5-5.5a5 5 0 0 0 5.9-6.2l-2.8 2.8-2.6-.7-.7-2.6z';
export const x: Drawing = 'M6.5 6.5l11 11M17.5 6.5l-11 11';
export const muteWheel =
  'M20.5 12a8.5 8.5 0 1 1-2.6-6.1M18.5 2.5v3.8h-3.8M7 10.5h1.8L11.5 8.5v7l-2.7-2H7zM14 10.5l3 3M17 10.5l-3 3';
/**
 * Five bars 4 apart, each centred on y = 12, so a new height needs the start moved by half the
 * difference.
 */
export const equalizer = 'M4 10v4M8 6v12M12 3.5v17M16 8v8M20 10.5v3';
export const monitor: Drawing = [[3, 4, 18, 12, 2], 'M9 20h6M12 16v4'];
/**
 * A corner radius of 3 on a box 6 wide gives fully round ends. The cradle is a half circle of
 * radius 6.5 from y = 11, so its lowest point, 17.5, is where the stand starts.
 */
export const microphone: Drawing = [[9, 3, 6, 11, 3], 'M5.5 11a6.5 6.5 0 0 0 13 0M12 17.5V21'];
