/*
 * Draws the status choice, search box and kind chips for a filter object that the parent owns.
 * Each control copies the current filters and replaces one field, so changing one leaves the other
 * two as they were.
 */
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { ToggleChip } from '#kit/fields/ToggleChip.tsx'
import { sourceTexts } from '#locale/texts/sources.ts'
import { useTexts } from '#locale/translate.ts'
import { SegmentChoice } from '../parts/SegmentChoice.tsx'
import type { SourceFilters } from './sourceCards.ts'

/**
 * Each value also completes a text key, such as `source.status_saved`, so a new one needs its own
 * text.
 */
const STATUSES = ['all', 'saved', 'available'] as const
const KINDS = ['all', 'bank', 'acquirer', 'fiscal', 'erp', 'delivery', 'mail', 'files', 'design'] as const

type Props = { filters: SourceFilters; onChange: (filters: SourceFilters) => void; counter: string }

/**
 * The counter arrives as finished text and may be empty. Its status element stays in the page, so
 * screen readers can announce changes.
 */
export function SourceFilterBar({ filters, onChange, counter }: Props) {
  const t = useTexts(sourceTexts)
  // Pressing the active kind chip sends the same kind again. Only the "all" chip lifts the kind
  // filter.
  return (
    <div className="flex flex-col gap-3">
      <div className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2">
        <SegmentChoice
          label={t('source.status_filter')}
          options={STATUSES.map((value) => ({ value, label: t(`source.status_${value}`) }))}
          value={filters.status}
          onChange={(status) => onChange({ ...filters, status })}
        />
        <p role="status" className="text-muted text-note">
          {counter}
        </p>
      </div>
      <SearchBox
        label={t('source.search')}
        placeholder={t('source.search_example')}
        value={filters.search}
        onChange={(search) => onChange({ ...filters, search })}
        className="h-9 rounded-control"
      />
      <fieldset aria-label={t('source.kind_filter')} className="flex min-w-0 flex-wrap gap-1.5">
        {KINDS.map((kind) => (
          <ToggleChip key={kind} pressed={kind === filters.kind} onClick={() => onChange({ ...filters, kind })}>
            {t(`source.kind_${kind}`)}
          </ToggleChip>
        ))}
      </fieldset>
    </div>
  )
}
