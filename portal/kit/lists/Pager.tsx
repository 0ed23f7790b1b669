import { ActionButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { viewTexts } from '#locale/texts/views.ts'
import { useTexts } from '#locale/translate.ts'

type Props = {
  page: number
  pages?: number
  onPage: (page: number) => void
  busy?: boolean
  /** The accessible names of the two buttons, and the text between them. Needed if a screen has several pagers. */
  labels?: { previous: string; next: string; position: string }
  className?: string
}

/** The buttons of a list that shows one page at a time. They do nothing while `busy`, and are not printed. */
export function Pager({ page, pages, onPage, busy, labels, className }: Props) {
  const t = useTexts(viewTexts)
  const last = Math.max(1, pages ?? 1)
  // Do not use `disabled`. When the user reaches the first or last page, the button would lose the focus.
  const renderButton = (label: string, to: number, allowed: boolean, name?: string) => (
    <ActionButton
      type="button"
      size="sm"
      aria-label={name}
      aria-disabled={!allowed}
      onClick={() => allowed && onPage(to)}
    >
      {label}
    </ActionButton>
  )
  return (
    <div className={classNames('flex items-center justify-end gap-3', className)}>
      {renderButton(t('pager.previous'), Math.min(page - 1, last), !busy && page > 1, labels?.previous)}
      <span role="status" className="figures text-muted text-note">
        {labels?.position ?? `${formatNumber(page)} / ${formatNumber(last)}`}
      </span>
      {renderButton(t('pager.next'), page + 1, !busy && page < last, labels?.next)}
    </div>
  )
}
