/*
 * Picks the component that draws a plan by the plan's design and hands all props on to it.
 */
import { CardsFan } from './cards/fan.tsx';
import { CardsSpotlight } from './cards/spotlight.tsx';
import { CardsTiles } from './cards/tiles.tsx';
import { CardsTopCard } from './cards/top-card.tsx';
import type { LuckyDesignProps } from './design-props.ts';
import { WheelCarousel } from './wheels/carousel.tsx';
import { WheelClassic } from './wheels/classic.tsx';
import { WheelOrbit } from './wheels/orbit.tsx';
import { WheelReel } from './wheels/reel.tsx';

/**
 * The plan is taken out of the props so that each case narrows it to the type its component asks
 * for; inside the props it would keep the wide type.
 */
export function DesignRenderer({ plan, ...props }: LuckyDesignProps) {
  // There is no default, so a new design needs its own case here.
  switch (plan.design) {
    case 'classic':
      return <WheelClassic plan={plan} {...props} />;
    case 'reel':
      return <WheelReel plan={plan} {...props} />;
    case 'carousel':
      return <WheelCarousel plan={plan} {...props} />;
    case 'orbit':
      return <WheelOrbit plan={plan} {...props} />;
    case 'spotlight':
      return <CardsSpotlight plan={plan} {...props} />;
    case 'topcard':
      return <CardsTopCard plan={plan} {...props} />;
    case 'fan':
      return <CardsFan plan={plan} {...props} />;
    case 'tiles':
      return <CardsTiles plan={plan} {...props} />;
  }
}
