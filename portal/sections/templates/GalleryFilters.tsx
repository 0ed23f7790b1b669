import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { ToggleChip } from '#kit/fields/ToggleChip.tsx'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { templateTexts } from '#locale/texts/templates.ts'
import { useTexts } from '#locale/translate.ts'
import { type GalleryQuery, ORIGIN_LABELS } from './galleryEntries.ts'

type Props = { query: GalleryQuery; categories: string[]; onChange: (query: GalleryQuery) => void }

export function GalleryFilters({ query, categories, onChange }: Props) {
  const t = useTexts(templateTexts)
  const origins = [['', 'tpl.all'] as const, ...ORIGIN_LABELS].map(([value, text]) => ({ value, label: t(text) }))
  return (
    <>
      <div className="flex gap-3 max-md:flex-col md:items-center">
        <ViewTabs
          label={t('tpl.origin')}
          items={origins}
          value={query.origin}
          overflow="scroll"
          onChange={(origin) => onChange({ ...query, origin, category: '' })}
        />
        <SearchBox
          label={t('tpl.search')}
          value={query.search}
          onChange={(search) => onChange({ ...query, search })}
          className="shrink-0 md:w-64"
        />
      </div>
      {categories.length > 1 && (
        <fieldset aria-label={t('tpl.category')} className="flex min-w-0 flex-wrap gap-1.5">
          {['', ...categories].map((category) => (
            <ToggleChip
              key={category}
              pressed={category === query.category}
              onClick={() => onChange({ ...query, category: category === query.category ? '' : category })}
            >
              {category || t('tpl.all_categories')}
            </ToggleChip>
          ))}
        </fieldset>
      )}
    </>
  )
}
