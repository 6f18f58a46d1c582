type BooleanFlag = { kind: 'boolean'; default: boolean; description: string; removeBy: string };
type VariantFlag = {
  kind: 'variant';
  variants: readonly string[];
  default: string;
  description: string;
  removeBy: string;
};
export type FeatureFlagDefinition = BooleanFlag | VariantFlag;

const off = (removeBy: string, description: string) =>
  ({ kind: 'boolean', default: false, description, removeBy }) as const;
const variant = (variants: readonly string[], fallback: string, removeBy: string, description: string) =>
  ({ kind: 'variant', variants, default: fallback, description, removeBy }) as const;

/** What the service switches on for each streamer. Many are read by the service only, and listed for reports. */
export const FLAGS = {
  'live.tiktok-upstream': variant(
    ['env', 'euler', 'kvr'],
    'env',
    '2026-12-31',
    "Source of the relay's TikTok events",
  ),
  'live.euler-enterprise-api': off('2027-02-28', "The relay uses its provider's enterprise signing"),
  'auth.session-cap': variant(
    ['enforce', 'observe'],
    'enforce',
    '2027-03-31',
    'Cap on sign-ins of one account',
  ),
  'live.relay-resume': off('2027-02-28', 'The relay keeps a lost stream, and a reconnect continues it'),
  'mods.download-link-limit': variant(
    ['enforce', 'observe'],
    'enforce',
    '2027-03-31',
    'Limit on mod download links',
  ),
  'mods.stamped-downloads': off('2027-03-31', 'Mod downloads lead through the service'),
  'desktop.updates-from-r2': off('2027-02-28', 'Store that serves update files first'),
  'live.tiktok-transport': variant(['relay', 'local'], 'relay', '2026-12-31', 'How TikTok events arrive'),
  'gifts.regional-catalog': off('2026-12-31', 'Gift catalogue by country, and its set-up'),
  'gifts.events-reporting': off('2027-01-31', 'One gift report for each combo instead of one for each frame'),
  'gifts.catalog-cache': off('2026-12-31', 'How the service reads the gift catalogue'),
  'gifts.catalog-fold-user-reads': off('2026-12-31', 'Combined reads of the cached gift catalogue'),
  'gifts.removal-notice-on-open': off('2027-03-31', 'Removed gifts are named on the page that used them'),
  'lucky.widgets': off('2027-03-31', 'Prize wheel and cards'),
  'tts.via-api': off('2027-02-28', 'Speech through the service in development builds'),
  'mappings.random-events': off('2027-04-30', 'Rules that pick game events at random'),
  'minecraft.local-server-v2': off('2027-02-28', 'The rebuilt local Minecraft server'),
  'minecraft.remote-minigames': off('2027-05-31', 'Minecraft games hosted by the service'),
  'presence.heartbeat-fast-path': off('2026-12-31', 'Cheaper presence beats in the service'),
  'realtime.gateway-overlay': off('2027-01-31', 'Overlay pages use the realtime gateway'),
  'realtime.gateway-banner': off('2027-01-31', 'Banner pages use the realtime gateway'),
  'realtime.gateway-relay': off('2027-01-31', 'The live relay runs in the realtime gateway'),
  'db.trigger-mappings-direct': off('2027-01-31', 'How the service reaches its rules'),
  'desktop.quiet-launcher': off('2027-03-31', 'The present look; always shown'),
  'games.session-address-binding': variant(
    ['observe', 'enforce'],
    'observe',
    '2027-03-31',
    'Hosted games by address',
  ),
} satisfies Record<string, FeatureFlagDefinition>;

export type FlagKey = keyof typeof FLAGS;
export type FlagValue = boolean | string;
export type FlagValues = { [K in FlagKey]: FlagValue };
/** What the interface gets: every flag with the value in force. */
export type RendererFlagSnapshot = { flags: FlagValues; revision: string };

/** `undefined` when the served value doesn't fit the flag. */
function coerceFlagValue(definition: FeatureFlagDefinition, served: unknown): FlagValue | undefined {
  if (definition.kind === 'boolean') return typeof served === 'boolean' ? served : undefined;
  return typeof served === 'string' && definition.variants.includes(served) ? served : undefined;
}

export const effectiveFlag = (key: FlagKey, served: Record<string, unknown> | undefined): FlagValue => {
  const value = served && Object.hasOwn(served, key) ? served[key] : undefined;
  return coerceFlagValue(FLAGS[key], value) ?? FLAGS[key].default;
};
