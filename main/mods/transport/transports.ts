import type { Engine } from '#shared/games/engines.ts';

/** How an engine's commands travel to the game. */
export type TransportDescriptor =
  | { kind: 'localhost-http'; pathPrefix: string; defaultPort: number }
  | { kind: 'game-inbox'; protocol: 'cod-zombies-v2' }
  | {
      kind: 'http-relay';
      target: 'api-route';
      route: string;
      method: 'POST';
      bodyTemplate: 'command-envelope';
    }
  | { kind: 'http-relay'; target: 'outbound-url'; method: 'GET'; bodyTemplate: 'query-params' };

export type OutboundRelay = Extract<TransportDescriptor, { target: 'outbound-url' }>;
export type ApiRelay = Extract<TransportDescriptor, { target: 'api-route' }>;
export type LocalBridge = Extract<TransportDescriptor, { kind: 'localhost-http' }>;

const bridge = (defaultPort: number, pathPrefix: string): LocalBridge => ({
  kind: 'localhost-http',
  pathPrefix,
  defaultPort,
});
const commandAddress: OutboundRelay = {
  kind: 'http-relay',
  target: 'outbound-url',
  method: 'GET',
  bodyTemplate: 'query-params',
};

/** Null: the engine is known, and has no transport (its commands are key presses). */
export const ENGINE_TRANSPORTS: ReadonlyMap<string, TransportDescriptor | null> = new Map(
  Object.entries<TransportDescriptor | null>({
    unity: bridge(6090, '/api'),
    unreal: bridge(6092, '/api'),
    godot: bridge(6140, '/api'),
    minecraft: bridge(9876, ''),
    gta: bridge(9878, ''),
    insomniac: bridge(9890, ''),
    call_of_duty_zombies: { kind: 'game-inbox', protocol: 'cod-zombies-v2' },
    roblox: {
      kind: 'http-relay',
      target: 'api-route',
      route: '/api/roblox-dispatch',
      method: 'POST',
      bodyTemplate: 'command-envelope',
    },
    http_webhook: commandAddress,
    'kvr-internal': commandAddress,
    'kvr-remote': commandAddress,
    keyboard: null,
  } satisfies Record<Engine, TransportDescriptor | null>),
);
