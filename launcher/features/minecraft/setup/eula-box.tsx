/*
 * Draws the EULA checkbox with the link set into its translated sentence; the tick itself is kept
 * by whoever renders it.
 */
import { Checkbox } from '#launcher/kit/fields/switch.tsx';
import { rich } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import { EulaLink } from '../parts/lines.tsx';

export function EulaBox(tick: { on: boolean; onChange: (on: boolean) => void }) {
  const t = useT();
  return (
    <Checkbox {...tick}>
      {rich(t('I agree to the {link}. Mojang requires this for every server.'), { link: <EulaLink /> })}
    </Checkbox>
  );
}
