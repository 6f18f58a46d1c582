import { lazy } from 'react';

/** Together, so that all join the welcome queue at once and none is replaced a moment after it has opened. */
const load = () =>
  Promise.all([
    import('#launcher/features/identity/live-handle.tsx'),
    import('#launcher/features/identity/gift-region-setup.tsx'),
    import('#launcher/features/identity/gift-catalog-change.tsx'),
    import('#launcher/features/release-notes/changelog-modal.tsx'),
  ]);

export const LiveHandleModal = lazy(async () => ({ default: (await load())[0].LiveHandleModal }));
export const GiftRegionSetupModal = lazy(async () => ({ default: (await load())[1].GiftRegionSetupModal }));
export const GiftCatalogChangeModal = lazy(async () => ({
  default: (await load())[2].GiftCatalogChangeModal,
}));
export const ChangelogModal = lazy(async () => ({ default: (await load())[3].ChangelogModal }));
