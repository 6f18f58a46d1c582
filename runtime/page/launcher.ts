/*
 * Gives the page the bridge of `createBridge` under the name `api`.
 */
import { createBridge } from '#bridge/bridge.ts';
import { publish } from './publish.ts';

publish('api', createBridge);
