/*
 * Shows the Story Mode warning and the checkbox that confirms it, and keeps no state of its own.
 */
import { Checkbox } from '#launcher/kit/fields/switch.tsx';
import { useT } from '#launcher/kit/text.ts';
import { StatusCard, Step } from './parts.tsx';

interface Props {
  /**
   * Held by the wizard, where it starts as false in every opening. Next stays disabled on this
   * step until it is true.
   */
  acknowledged: boolean;
  onChange: (acknowledged: boolean) => void;
}

export function GtaSafetyNotice({ acknowledged, onChange }: Props) {
  const t = useT();
  return (
    <Step icon="shield" title={t('GTA mod safety')} lede={t('Kelvori GTA mods are for Story Mode only.')}>
      <StatusCard
        mark="warning"
        tone="danger"
        title={t('Do not use GTA Online while mods are installed')}
        detail={t(
          'Before returning to GTA Online, we recommend uninstalling GTA V, clearing any files left in the installation folder, and reinstalling the game.',
        )}
      />
      <Checkbox on={acknowledged} onChange={onChange}>
        {t('I understand — these mods are for Story Mode only')}
      </Checkbox>
    </Step>
  );
}
