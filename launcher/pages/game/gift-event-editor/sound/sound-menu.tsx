import { useState } from 'react';
import { IconButton } from '#launcher/kit/button.tsx';
import { QgMenuItem, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useT } from '#launcher/kit/text.ts';
import { EditorIcon } from '../icons.ts';

interface Props {
  name: string;
  isPlaying: boolean;
  onPreview: () => void;
  onDelete: () => void;
}

export function SoundMenu({ name, isPlaying, onPreview, onDelete }: Props) {
  const t = useT();
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const closeThen = (action: () => void) => () => {
    setAnchor(null);
    action();
  };
  return (
    <>
      <IconButton
        label={t('More for {name}', { name })}
        look="ghost"
        size="small"
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        onClick={({ currentTarget }) => setAnchor(anchor ? null : currentTarget)}
      >
        <EditorIcon name="more" />
      </IconButton>
      {anchor && (
        <QgPopover anchor={anchor} align="right" label={name} onClose={() => setAnchor(null)}>
          <QgMenuItem icon={<EditorIcon name={isPlaying ? 'stop' : 'play'} />} onClick={closeThen(onPreview)}>
            {isPlaying ? t('Stop preview') : t('Preview')}
          </QgMenuItem>
          <QgMenuItem icon="trash" danger onClick={closeThen(onDelete)}>
            {t('Delete from your sounds')}
          </QgMenuItem>
        </QgPopover>
      )}
    </>
  );
}
