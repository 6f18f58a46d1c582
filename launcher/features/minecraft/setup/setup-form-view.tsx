/*
 * Lays out the setup form: what gets installed, the admin choice, the EULA tick, the advanced
 * settings and the footer buttons. It keeps no state of its own. Values come in through `form`,
 * edits go back through `form.change`, and the button hands the finished choices to `onSubmit`.
 * While a request is out, the header's close and both footer buttons are off.
 */
import type { UseQueryResult } from '@tanstack/react-query';
import { Art } from '#launcher/kit/art/art.tsx';
import { squareArt } from '#launcher/kit/art/game-art.ts';
import { Button } from '#launcher/kit/button.tsx';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { SheetBody, SheetFooter, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { McSetupPlan } from '#shared/minecraft/server.ts';
import { toMb } from '../minecraft-progress.ts';
import { AdminChoice } from '../parts/admin-choice.tsx';
import { Lookup } from '../parts/lines.tsx';
import parts from '../parts/parts.module.css';
import { AdvancedSettings } from './advanced-settings.tsx';
import { EulaBox } from './eula-box.tsx';
import { downloadBytes, PlanList } from './plan-list.tsx';
import styles from './setup.module.css';
import type { SetupChoices, SetupForm } from './use-setup-form.ts';

interface Props {
  game: CatalogGame;
  /**
   * The whole query is needed, not just its data, because `Lookup` gets it for as long as there is
   * no plan.
   */
  planQuery: UseQueryResult<McSetupPlan>;
  form: SetupForm;
  submitting: boolean;
  /**
   * The refusal of the last submit, shown above the footer while the form stays filled in.
   */
  error: string | null;
  /**
   * Gets complete choices only: the button is off while `choices` is null, and the click checks
   * again, which also narrows the type.
   */
  onSubmit: (choices: SetupChoices) => void;
  onCancel: () => void;
}

export function SetupFormView({ game, planQuery, form, submitting, error, onSubmit, onCancel }: Props) {
  const t = useT();
  const { data: plan } = planQuery;
  // `form` carries the raw values for the fields as well as `choices`, the checked result, which
  // is null until everything needed is there.
  const { choices, change, javaKind } = form;
  // Undefined until the plan is in. That and a sum of 0 both lead to the footer text without a
  // size, so "About 0 MB" is not shown.
  const bytes = plan && downloadBytes(plan, javaKind);
  // Used in two places below: by itself once there is a plan, and inside `Lookup` before that,
  // where it draws its spinner row. As the data is checked first, a later refetch that fails
  // doesn't take a known plan off the screen.
  const list = <PlanList gameName={game.name} plan={plan} javaKind={javaKind} />;
  return (
    <>
      <SheetHeader
        lead={<Art src={squareArt(game)} name={game.name} className={styles.art} />}
        title={t('Set up your {game} server', { game: game.name })}
        lede={t(
          'Your game runs on a small private server on this PC. Only you can join, and we handle everything for you.',
        )}
        onClose={submitting ? undefined : onCancel}
      />
      <SheetBody className={parts.stack}>
        {plan ? list : <Lookup query={planQuery}>{list}</Lookup>}
        <div className={styles.admin}>
          <Switch
            label={t('Give me admin when I join')}
            detail={t('Lets you use commands like /gamemode in your world')}
            on={form.givesAdmin}
            onChange={(givesAdmin) => change({ givesAdmin })}
          />
          {form.givesAdmin && <AdminChoice draft={form.admin} onChange={(admin) => change({ admin })} />}
        </div>
        <EulaBox on={form.acceptEula} onChange={(acceptEula) => change({ acceptEula })} />
        <AdvancedSettings form={form} plan={plan} submitting={submitting} />
        <ErrorLine>{error}</ErrorLine>
      </SheetBody>
      <SheetFooter>
        <span className={parts.footerHint}>
          {bytes ? t('About {size} MB · ~2 minutes', { size: toMb(bytes) }) : t('About 2 minutes, one time')}
        </span>
        <Button look="quiet" disabled={submitting} onClick={onCancel}>
          {t('Cancel')}
        </Button>
        <Button
          look="primary"
          title={form.acceptEula ? undefined : t('Tick the EULA box to continue')}
          busy={submitting}
          disabled={!choices || submitting}
          onClick={() => choices && onSubmit(choices)}
        >
          {t('Set up server')}
        </Button>
      </SheetFooter>
    </>
  );
}
