import { ChevronRightIcon, TableCellsIcon } from '#locale/brivokUiIcons.ts'
import { memoryTexts } from '#locale/texts/memory.ts'
import { useTexts } from '#locale/translate.ts'

export function FormatsButton({ count, onOpen }: { count: number; onOpen: () => void }) {
  const t = useTexts(memoryTexts)
  return (
    <button
      type="button"
      onClick={onOpen}
      className="flex items-center gap-3 rounded-control bg-soft p-2.5 text-left transition-colors hover:bg-hover"
    >
      <span className="grid size-9 place-items-center rounded-compact bg-accent-soft text-accent">
        <TableCellsIcon className="size-5" />
      </span>
      <span className="grid flex-1">
        <span className="font-semibold text-compact">{t('mem.formats_btn')}</span>{' '}
        <span className="text-muted text-note">
          {count} {t(count === 1 ? 'gal.count_one' : 'gal.count')}
        </span>
      </span>
      <ChevronRightIcon className="size-4 text-muted" />
    </button>
  )
}
