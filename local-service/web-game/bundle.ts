import type { ArchiveFile } from '../outside/archives.ts';
import script from './game.js?raw';
import page from './index.html?raw';
import sheet from './style.css?raw';

/** A small game that catches what viewers send, under any title. */
export const webGame = (title: string): ArchiveFile[] => [
  { name: 'index.html', content: page.replaceAll('{{title}}', () => title) },
  { name: 'style.css', content: sheet },
  { name: 'game.js', content: script },
];
