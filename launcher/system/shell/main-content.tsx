import { memo, useRef } from 'react';
import type { PageView } from '#launcher/data/app-view.ts';
import { Button } from '#launcher/kit/button.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { useHeadingFocus } from '#launcher/kit/page/use-heading-focus.ts';
import { Spinner } from '#launcher/kit/spinner.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import { QuietPageBoundary } from '../screens/page-error/page-boundary.tsx';
import styles from './main-content.module.css';
import { getBackTarget, getQuietTab, pageKeyOf, quietPageTitle, rowOf } from './page-facts.ts';
import type { ShellForPages } from './page-row.ts';

/** There is no page yet that could stay on screen meanwhile. */
const MainContentSkeleton = () => (
  <div className={styles.waiting}>
    <Spinner />
  </div>
);

interface Props {
  view: PageView;
  shell: ShellForPages;
}

/** The page. It is memoised, so that changes around it don't re-render it. */
export const MainContent = memo(function MainContent({ view, shell }: Props) {
  const t = useT();
  const { isClassic, render } = rowOf(view);
  const goBack = view.kind === 'dashboard' ? undefined : () => shell.show(getBackTarget(view));
  const isCatalogue = getQuietTab(view, shell.libraryIds) === 'library';
  const page = useRef<HTMLElement>(null);
  useHeadingFocus(page, pageKeyOf(view));
  return (
    <main
      ref={page}
      tabIndex={-1}
      className={cx(styles.page, isClassic && styles.classic)}
      data-catalogue={isCatalogue || undefined}
    >
      {isClassic && (
        <Button look="ghost" size="small" icon={<QlIcon name="chevleft" />} onClick={goBack}>
          {t('Back')}
        </Button>
      )}
      <QuietPageBoundary
        pageTitle={quietPageTitle(view, t)}
        // Any change of view is another try, also between two routes of one page.
        resetKey={view}
        onBack={goBack}
        backLabel={t('Back')}
        skeleton={<MainContentSkeleton />}
      >
        {render(view, shell)}
      </QuietPageBoundary>
    </main>
  );
});
