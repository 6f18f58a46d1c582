/*
 * Lists what a setup will install and adds up how much of it has to be downloaded. Rows and sum
 * share the same two filters, so the total fits the sizes shown. Until the plan is in, one spinner
 * row stands in for the list.
 */
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { Spinner } from '#launcher/kit/spinner.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { McSetupPlan } from '#shared/minecraft/server.ts';
import { toMb } from '../minecraft-progress.ts';
import styles from './setup.module.css';
import { STEP_ICON, stepNote, stepTitle } from './step-words.ts';
import type { JavaKind } from './use-setup-form.ts';

type Item = McSetupPlan['items'][number];

/**
 * The entry in the player's server list is nothing to install, so it gets neither a row nor a
 * share of the sum.
 */
const installedItems = (plan: McSetupPlan) => plan.items.filter(({ key }) => key !== 'serversDat');
const isAtHand = ({ key }: Item, javaKind: JavaKind) => key === 'java' && javaKind !== 'auto';

/**
 * An unknown size counts as 0. With Java at 50 MB and the server at 40 MB, `auto` gives 90 MB,
 * while `system` or `manual` gives 40 MB.
 */
export const downloadBytes = (plan: McSetupPlan, javaKind: JavaKind): number =>
  installedItems(plan).reduce((sum, item) => sum + (isAtHand(item, javaKind) ? 0 : (item.sizeBytes ?? 0)), 0);

interface Props {
  gameName: string;
  plan: McSetupPlan;
  javaKind: JavaKind;
}

function PlanRow({ item, gameName, plan, javaKind }: Props & { item: Item }) {
  const t = useT();
  const { key, sizeBytes } = item;
  // Holds the found Java itself rather than `true`, since the title reads its version.
  const ownJava = key === 'java' && javaKind === 'system' && plan.javaFound;
  const note = !ownJava && stepNote(t, key, plan);
  const size = sizeBytes ? t('{size} MB', { size: toMb(sizeBytes) }) : '';
  return (
    <li>
      <PopIcon name={STEP_ICON[key]} />
      <span>
        <b>
          {ownJava
            ? t('Using your Java {version}', { version: ownJava.version })
            : stepTitle(t, key, gameName, plan)}
        </b>
        {note && ` · ${note}`}
      </span>
      <small>{isAtHand(item, javaKind) ? t('Already on your PC') : size}</small>
    </li>
  );
}

export function PlanList({ plan, ...rest }: Omit<Props, 'plan'> & { plan?: McSetupPlan }) {
  const t = useT();
  return (
    <ul className={styles.list} aria-label={t('What gets installed')}>
      {plan ? (
        installedItems(plan).map((item) => <PlanRow key={item.key} item={item} plan={plan} {...rest} />)
      ) : (
        <li>
          <Spinner />
          {t('Checking what your PC needs…')}
        </li>
      )}
    </ul>
  );
}
