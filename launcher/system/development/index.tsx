import { useMarkRoot } from '#launcher/kit/root-class.ts';
import { ButtonSamples, ChoiceSamples, FieldSamples } from './controls.tsx';
import { EventList } from './event-list.tsx';
import { FloatingSamples } from './floating.tsx';
import { GiftEventForm } from './gift-event-form.tsx';
import { IconSamples } from './icons.tsx';
import styles from './showcase.module.css';
import { ColourSamples, PosterSamples, StateSamples, TypeSamples } from './surfaces.tsx';

/** All of the kit on one page, for developers. What it says are samples, so nothing here is translated. */
export function Showcase() {
  useMarkRoot('quiet-launcher');
  return (
    <main className={styles.page}>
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
    </main>
  );
}
