import { IconButton } from '#core/ui/Button.tsx'
import { ArrowUpIcon, QueueIcon } from '#locale/brivokUiIcons.ts'
import { composerTexts } from '#locale/texts/composer.ts'
import { useTexts } from '#locale/translate.ts'
import { StopButton } from './StopButton.tsx'
import { ACTION_BUTTON } from './toolStyles.ts'

type Props = { ready: boolean; streaming: boolean; stopping: boolean; onStop: () => void }

/** `ready` is true if there is a message that can be sent or queued. */
export function SendControls({ ready, streaming, stopping, onStop }: Props) {
  const t = useTexts(composerTexts)
  if (!streaming) {
    return (
      <button
        type="submit"
        aria-label={t('composer.send')}
        title={t('composer.send_title')}
        disabled={!ready}
        className={`${ACTION_BUTTON} disabled:bg-soft disabled:text-muted`}
      >
        <ArrowUpIcon strokeWidth={2.1} className="size-4.5" />
      </button>
    )
  }
  return (
    <>
      {ready && (
        <IconButton
          type="submit"
          label={t('composer.queue_add')}
          title={t('composer.queue_title')}
          className="ml-1.5 size-9 animate-fade-in rounded-full bg-accent-soft text-accent"
        >
          <QueueIcon />
        </IconButton>
      )}
      <StopButton
        onClick={onStop}
        label={t(stopping ? 'composer.stopping' : 'composer.stop')}
        title={t(stopping ? 'composer.stopping' : 'composer.stop_title')}
        stopping={stopping}
      />
    </>
  )
}
