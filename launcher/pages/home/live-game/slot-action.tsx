/*
 * Draws the primary button for a game's next step, with an optional icon from a fixed set.
 */
import type { ButtonProps } from '#launcher/kit/button.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { iconSet } from '#launcher/kit/icons/drawing.tsx';
import { play, restart, wand, wrench } from '#launcher/kit/icons/shapes.ts';

const ICONS = { play, restart, wand, wrench };
const Icon = iconSet(ICONS, ['play']);

/**
 * The remaining button props are spread after the defaults, so a caller's `look`, `disabled` or
 * `title` wins.
 */
interface Props extends Omit<ButtonProps, 'icon' | 'children'> {
  label: string;
  icon?: keyof typeof ICONS;
}

/** A game's next step. It is disabled while busy. */
export const SlotAction = ({ label, icon, ...button }: Props) => (
  <Button look="primary" icon={icon && <Icon name={icon} />} disabled={button.busy} title={label} {...button}>
    <span className="ellipsis">{label}</span>
  </Button>
);
