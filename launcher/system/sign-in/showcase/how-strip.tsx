/*
 * Draws three captioned steps joined by arrows, in one of two versions picked by `isSignup`. Both
 * versions only put together texts and marks and hand them to `Steps`, which owns the markup. The
 * one for a sign-up is fixed apart from its translation. The other is filled from a game and an
 * example command; each of them may be undefined on its own, and general wording and icons then
 * take its place.
 */
import type { ReactNode } from 'react';
import { Fragment } from 'react';
import type { CommandExample, ShowcaseGame } from '#launcher/data/showcase.ts';
import { showcasePoster } from '#launcher/data/showcase.ts';
import { Art } from '#launcher/kit/art/art.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { rich } from '#launcher/kit/rich-text.tsx';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import styles from './how-strip.module.css';

interface Props {
  isSignup: boolean;
  game: ShowcaseGame | undefined;
  example: CommandExample | undefined;
}

/** How it works, in three steps: for newcomers what to do, for everybody else what happens. */
export const HowStrip = ({ isSignup, game, example }: Props) =>
  isSignup ? <FirstSteps /> : <GiftRoad game={game} example={example} />;

function FirstSteps() {
  const t = useT();
  return (
    <Steps
      steps={[
        { mark: '1', title: t('Make your account'), note: <em>{t('You’re here')}</em> },
        { mark: '2', title: t('Pick a game'), note: t('We install the mod') },
        { mark: '3', title: t('Choose what gifts do'), note: t('Test them, then go LIVE') },
      ]}
    />
  );
}

function GiftRoad({ game, example }: Omit<Props, 'isSignup'>) {
  const t = useT();
  // The example's command and description go through the catalog's translator, the strip's own
  // wording through `t`.
  const tCatalog = useTCatalog();
  // The icon wins, and the poster is asked for only when the icon is null or undefined. Without a
  // game this stays undefined and the spark icon is drawn instead.
  const picture = game && (game.icon ?? showcasePoster(game));
  return (
    <Steps
      steps={[
        {
          mark: <QsIcon name="gift" />,
          title: t('A viewer sends a gift'),
          note: t('on your TikTok LIVE'),
        },
        {
          mark: <QsIcon name="bolt" />,
          title: example
            ? rich(t('It becomes {command}'), { command: <em>{tCatalog(example.command)}</em> })
            : t('It becomes a game event'),
          note: t('you choose what it does'),
        },
        {
          mark: game ? <Art src={picture} name={game.name} /> : <QsIcon name="spark" />,
          title: example ? tCatalog(example.description) : t('It happens in your game, live'),
          note: game ? t('in {game}', { game: game.name }) : t('while you play'),
        },
      ]}
    />
  );
}

interface Step {
  mark: ReactNode;
  title: ReactNode;
  note: ReactNode;
}

/**
 * The tuple type holds callers to exactly three steps. An arrow goes before each step but the
 * first, so three steps get two arrows. A title made of elements gets no tooltip, because the
 * `title` attribute takes plain text only.
 */
const Steps = ({ steps }: { steps: readonly [Step, Step, Step] }) => (
  <div className={styles.strip}>
    {steps.map(({ mark, title, note }, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the steps never change places.
      <Fragment key={index}>
        {index > 0 && <QsIcon name="chev" className={styles.arrow} />}
        <div className={styles.step}>
          <span className={styles.mark}>{mark}</span>
          <p>
            <b title={typeof title === 'string' ? title : undefined}>{title}</b>
            <small>{note}</small>
          </p>
        </div>
      </Fragment>
    ))}
  </div>
);
