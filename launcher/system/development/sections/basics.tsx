/*
 * Arranges the basic samples in three columns, with the icons placed after them and outside of any
 * column. The page holds no state and passes no props, so the samples share nothing through it,
 * and one can be moved or dropped without touching the others.
 */
import { ButtonSamples, ChoiceSamples, FieldSamples } from '../controls.tsx';
import { EventList } from '../event-list.tsx';
import { FloatingSamples } from '../floating.tsx';
import { GiftEventForm } from '../gift-event-form.tsx';
import { IconSamples } from '../icons.tsx';
import styles from '../showcase.module.css';
import { ColourSamples, PosterSamples, StateSamples, TypeSamples } from '../surfaces.tsx';

/** The controls, surfaces and icons that every page is made of. */
export default function Basics() {
  return (
    <div className={styles.page}>
      <div className={styles.column}>
        <GiftEventForm />
        <ButtonSamples />
        <PosterSamples />
        <ColourSamples />
      </div>
      <div className={styles.column}>
        <EventList />
        <ChoiceSamples />
        <StateSamples />
      </div>
      <div className={styles.column}>
        <FloatingSamples />
        <FieldSamples />
        <TypeSamples />
      </div>
      <IconSamples />
    </div>
  );
}
