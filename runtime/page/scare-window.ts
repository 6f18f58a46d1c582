/*
 * Gives the page the scare window's bridge under the name `__jumpscareIPC`.
 */
import { createScareBridge } from '#bridge/scare-window.ts';
import { publish } from './publish.ts';

publish('__jumpscareIPC', createScareBridge);
