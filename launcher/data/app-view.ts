import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';

interface PageFields {
  dashboard: unknown;
  library: unknown;
  /** `openNewMapping`: the editor of a new gift event opens on arrival. */
  'game-info': { game: CatalogGame; openNewMapping?: boolean };
  'banner-overlay-editor': { game: CatalogGame; cardId?: string };
  media: unknown;
  soundboard: unknown;
  jumpscare: unknown;
  webhooks: unknown;
  tts: unknown;
  overlays: unknown;
  'likes-goal-editor': { overlayId: string; elementId: string };
  support: unknown;
  'support-ticket': { ticketId: string };
  settings: unknown;
  news: unknown;
  'mute-wheel': unknown;
  lucky: { widgetKind: LuckyKind; gameId?: string };
}

type ViewsOf<F> = { [K in keyof F]: { kind: K } & (unknown extends F[K] ? unknown : F[K]) };

/** Every page of the signed-in shell, with its parameters. */
export type PageViews = ViewsOf<PageFields>;
export type PageKind = keyof PageViews;
export type PageView = PageViews[PageKind];
/** The pages that take no parameters. */
export type PlainPageKind = { [K in PageKind]: { kind: K } extends PageViews[K] ? K : never }[PageKind];

export type ResetTokens = { accessToken: string; refreshToken: string };
export type AuthView =
  { kind: 'login' | 'signup' | 'forgot-password' } | ({ kind: 'reset-password' } & ResetTokens);

/** The requested view; a gate may show something else in its place. */
export type AppView = AuthView | PageView;

const AUTH_VIEWS = ['login', 'signup', 'forgot-password', 'reset-password'] as const;
export const isAuthView = (view: AppView): view is AuthView =>
  (AUTH_VIEWS as readonly string[]).includes(view.kind);

export const DASHBOARD_VIEW = { kind: 'dashboard' } as const satisfies PageView;
