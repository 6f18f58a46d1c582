/*
 * Loads the game's commands, the platform's gifts and the user's sounds, and opens the editor once
 * all three are there. Until then a small sheet shows either that it is loading or an error with a
 * retry, and can be closed.
 */
import { useQueries } from '@tanstack/react-query';
import { gameCommandOpts } from '#launcher/data/games.ts';
import { giftOpts } from '#launcher/data/mappings.ts';
import { mediaOpts } from '#launcher/data/media.ts';
import { Button } from '#launcher/kit/button.tsx';
import { QsPanelError, QsPanelLoading } from '#launcher/kit/panel-states.tsx';
import { QuietSheet, SheetBody, SheetFooter } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import { EditorWindow } from './editor-window.tsx';
import type { MappingWindowProps } from './props.ts';

/** The window in which a gift event is made or changed. What it needs is usually in the cache already. */
export function QuietMappingWindow(props: MappingWindowProps) {
  const t = useT();
  const { game, target, onClose } = props;
  // A mapping being edited keeps its own platform, with 'tiktok' when it has none; a new one takes
  // the window's.
  const platform = target.mode === 'edit' ? (target.mapping.platform ?? 'tiktok') : props.platform;
  const reads = useQueries({
    queries: [gameCommandOpts.list(game.id), giftOpts.list(platform), mediaOpts.userAudio],
  });
  const [{ data: commands }, { data: gifts }, { data: sounds }] = reads;
  // Asks for data, not success, so a failed refresh doesn't shut out an editor that has cached
  // data.
  if (commands && gifts && sounds)
    return <EditorWindow {...props} {...{ platform, commands, gifts, sounds }} />;

  // Only reads that failed with nothing to show count, and a retry repeats just those.
  const failed = reads.filter(({ data, isError }) => isError && !data);
  return (
    <QuietSheet size="m" label={t('Gift event')} onEscape={onClose}>
      <SheetBody>
        {failed.length ? (
          <QsPanelError
            title={t('Something went wrong')}
            error={failed[0]?.error}
            retrying={failed.some(({ isFetching }) => isFetching)}
            onRetry={() => failed.forEach(({ refetch }) => void refetch())}
          />
        ) : (
          <QsPanelLoading />
        )}
      </SheetBody>
      <SheetFooter>
        <Button onClick={onClose}>{t('Close')}</Button>
      </SheetFooter>
    </QuietSheet>
  );
}
