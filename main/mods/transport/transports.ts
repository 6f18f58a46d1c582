/** How an engine's commands travel to the game. */
export type TransportDescriptor =
  | { kind: 'localhost-http'; pathPrefix: string }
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

const bridge = (pathPrefix: string): LocalBridge => ({ kind: 'localhost-http', pathPrefix });
const commandAddress: OutboundRelay = {
  kind: 'http-relay',
  target: 'outbound-url',
  method: 'GET',
  bodyTemplate: 'query-params',
};

/** Null: the engine is known, and has no transport (its commands are key presses). */
export const ENGINE_TRANSPORTS: ReadonlyMap<string, TransportDescriptor | null> = new Map<
  string,
  TransportDescriptor | null
>([
  ['unity', bridge('/api')],
  ['unreal', bridge('/api')],
  ['godot', bridge('/api')],
  ['minecraft', bridge('')],
  ['gta', bridge('')],
  ['insomniac', bridge('')],
  ['call_of_duty_zombies', { kind: 'game-inbox', protocol: 'cod-zombies-v2' }],
  [
    'roblox',
    {
      kind: 'http-relay',
      target: 'api-route',
      route: '/api/roblox-dispatch',
      method: 'POST',
      bodyTemplate: 'command-envelope',
    },
  ],
  ['http_webhook', commandAddress],
  ['kvr-internal', commandAddress],
  ['kvr-remote', commandAddress],
  ['keyboard', null],
]);

export const ENGINE_DEFAULT_PORT: ReadonlyMap<string, number> = new Map([
  ['unity', 6090],
  ['unreal', 6092],
  ['godot', 6140],
  ['minecraft', 9876],
  ['gta', 9878],
  ['insomniac', 9890],
]);
