/** The older overlays: one page with elements placed on it. */
export type OverlayElement = {
  id: string;
  overlayId: string;
  createdAt: string;
  type: string;
  x: number;
  y: number;
  scale: number;
  zIndex: number;
  durationMs: number;
  /** JSON text; what it holds depends on the type. */
  config: string | null;
};

export type ClassicOverlay = { id: string; name: string; elements: OverlayElement[] };
