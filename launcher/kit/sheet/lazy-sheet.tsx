import type { ComponentType } from 'react';
import { useEffect, useEffectEvent, useState } from 'react';
import { t } from '../text.ts';
import { notify } from '../toast/notify.ts';

/**
 * A sheet whose code comes when it is first opened. If that fails, it says so and closes, and the page stays. Without
 * Suspense, which would delay the sheet by up to 0.3 s.
 */
export function lazySheet<P extends { onClose: () => void }>(
  load: () => Promise<ComponentType<P>>,
): ComponentType<P> {
  let loaded: ComponentType<P> | undefined;
  // biome-ignore lint/correctness/noComponentHookFactories: made once for each sheet, at module level
  return function LazySheet(props: P) {
    const [Sheet, setSheet] = useState(() => loaded);
    const giveUp = useEffectEvent(() => {
      notify.error(t('Something went wrong'));
      props.onClose();
    });
    useEffect(() => {
      load().then((component) => {
        loaded = component;
        setSheet(() => component);
      }, giveUp);
    }, []);
    return Sheet && <Sheet {...props} />;
  };
}
