/*
 * Gives the page the hosted game's bridge under the name `brellinBridge`.
 */
import { createHostedGameBridge } from '#bridge/hosted-game.ts';
import { publish } from './publish.ts';

publish('brellinBridge', createHostedGameBridge);
