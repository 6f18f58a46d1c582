/*
 * Small stateless pieces for the webhooks page: the words for places, a tag, text with its address
 * tokens marked, and a button that makes a whole area pressable.
 */
import type { ButtonHTMLAttributes, ReactNode } from 'react';
import pill from '#launcher/kit/pill.module.css';
import { cx } from '#shared/cx.ts';
import { textKey } from '#shared/text-key.ts';
import type { WhIconName } from './icons.tsx';
import { WhIcon } from './icons.tsx';
import styles from './parts.module.css';
import { splitUrlTokens } from './request/tokens.ts';

/**
 * Keyed by the values of Place, so the where of an address looks up its words directly; a new
 * place needs an entry here.
 */
export const PLACE_WORDS = {
  pc: textKey('This PC'),
  network: textKey('Your network'),
  online: textKey('Online'),
};

interface TagProps {
  tone?: 'ok' | 'warn' | 'bad';
  icon?: WhIconName;
  title?: string;
  className?: string;
  children: ReactNode;
}

export const Tag = ({ tone, icon, title, className, children }: TagProps) => (
  <span className={cx(styles.tag, tone && pill[tone], className)} title={title}>
    {icon && <WhIcon name={icon} size={13} />}
    {children}
  </span>
);

/**
 * The key is the piece's position, because the same token can occur twice in one text. Plain
 * pieces are strings, which React takes in a list without a key.
 */
export const MarkedTokens = ({ text }: { text: string }) =>
  splitUrlTokens(text).map((piece) =>
    piece.token ? (
      <mark key={piece.at} className={styles.token}>
        {piece.text}
      </mark>
    ) : (
      piece.text
    ),
  );

/** Makes its positioned parent pressable under a name of its own, and leaves the parent's text readable. */
export const PressArea = ({
  label,
  ...button
}: ButtonHTMLAttributes<HTMLButtonElement> & { label: string }) => (
  <button type="button" className={styles.pressArea} aria-label={label} {...button} />
);
