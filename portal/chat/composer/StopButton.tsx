import { classNames } from '#core/ui/classNames.ts'
import { ACTION_BUTTON } from './toolStyles.ts'

type Props = { onClick: () => void; label: string; title?: string; compact?: boolean; stopping?: boolean }

export function StopButton({ onClick, label, title = label, compact = false, stopping = false }: Props) {
  return (
    <button
      type="button"
      aria-label={label}
      aria-busy={stopping}
      title={title}
      disabled={stopping}
      onClick={() => onClick()}
      className={classNames(ACTION_BUTTON, 'disabled:cursor-wait', compact && 'size-8')}
    >
      <span className={classNames('size-2.75 rounded-[3px] bg-current', stopping && 'animate-pulse')} />
    </button>
  )
}
