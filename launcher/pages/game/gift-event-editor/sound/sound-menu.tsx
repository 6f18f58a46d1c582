/*
 * Offers preview and deletion of one sound behind a "more" button. It holds only the state of the
 * menu; both actions are the parent's callbacks.
 */
import { IconButton } from '#launcher/kit/button.tsx';
import { QgMenuItem, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useMenu } from '#launcher/kit/menu/use-menu.ts';
import { useT } from '#launcher/kit/text.ts';
import { EditorIcon } from '../icons.ts';

interface Props {
  name: string;
  isPlaying: boolean;
  /**
   * The same callback starts and stops the preview. `isPlaying` only picks the icon and the words.
   */
  onPreview: () => void;
  /**
   * In the sound editor this opens the confirmation; nothing is deleted by the menu itself.
   */
  onDelete: () => void;
}

export function SoundMenu({ name, isPlaying, onPreview, onDelete }: Props) {
  const t = useT();
  // The popover is mounted only while there is an anchor.
  const menu = useMenu();
  return (
    <>
      <IconButton label={t('More for {name}', { name })} look="ghost" size="small" {...menu.button()}>
        <EditorIcon name="more" />
      </IconButton>
      {menu.anchor && (
        <QgPopover anchor={menu.anchor} align="right" label={name} onClose={menu.close}>
          <QgMenuItem
            icon={<EditorIcon name={isPlaying ? 'stop' : 'play'} />}
            onClick={menu.choose(onPreview)}
          >
            {isPlaying ? t('Stop preview') : t('Preview')}
          </QgMenuItem>
          <QgMenuItem icon="trash" danger onClick={menu.choose(onDelete)}>
            {t('Delete from your sounds')}
          </QgMenuItem>
        </QgPopover>
      )}
    </>
  );
}
