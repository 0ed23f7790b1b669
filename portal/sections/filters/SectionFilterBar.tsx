import { useRef } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { shadeScrollEdges } from '#kit/lists/shadeScrollEdges.ts'
import { PrintOnly } from '#kit/page/PrintOnly.tsx'
import type { AvailableFilters } from '#kit/sections/sectionFilters.ts'
import { CloseIcon, EyeIcon, EyeSlashIcon } from '#locale/brivokUiIcons.ts'
import { formatDateOrEmpty, formatDateRange } from '#locale/formatDates.ts'
import { boardTexts } from '#locale/texts/board.ts'
import { useTexts } from '#locale/translate.ts'
import { dataCoverageOfPeriod, describeFilters, type FilterEditor, hasFilterToClear } from './barRules.ts'
import { FacetControls } from './FacetControls.tsx'
import { DateKindSwitch, PeriodControls } from './PeriodControls.tsx'
import { useBarHeightCssVariable } from './useBarHeightCssVariable.ts'
import { useSearchText } from './useSearchText.ts'

type Props = FilterEditor & {
  offered: AvailableFilters
  /**
   * Whether the stores and platforms to choose from (facets) are still loading. The second row then keeps its space, so
   * that the widgets do not move down later.
   */
  facetsPending?: boolean
  chartsHidden: boolean
  toggleCharts: () => void
}

/**
 * The classes of both rows. The first row also has `items-start`. Otherwise the error message of a date field would
 * move the buttons beside it.
 */
const ROW = 'flex shrink-0 gap-2 outline-none @lg:flex-wrap'
/**
 * On a page of medium width, both rows wrap. Together they would cover a quarter of the window, so only the first row
 * is sticky.
 */
const STICKY_BAR = 'sticky top-0 z-10 -mx-3 bg-page md:-mx-6 @lg:@max-5xl:contents print:hidden!'
const STICKY_ROW = 'top-0 z-10 bg-page @lg:@max-5xl:sticky @lg:@max-5xl:-mx-2 @lg:@max-5xl:p-2 low:py-1!'

const RANGE_CLASSES = {
  roomy: { inRow: '@max-lg:hidden', below: '@lg:hidden', roomBelow: '@max-lg:min-h-7.5' },
  crowded: {
    inRow: '@max-lg:hidden @5xl:@max-7xl:hidden',
    below: '@lg:@max-5xl:hidden @7xl:hidden',
    roomBelow: '@max-lg:min-h-7.5 @5xl:@max-7xl:min-h-7.5',
  },
}

/**
 * The first and the last date with data. Shown at the end of the second row, or below the bar if that row would wrap.
 */
function DataRange({ facets, className }: FilterEditor & { className: string }) {
  const t = useTexts(boardTexts)
  if (!facets?.datos_desde || !facets.datos_hasta) return null
  return (
    <Pill className={`bg-hover ${className}`}>
      {t('board.has_data')} {formatDateRange(facets.datos_desde, facets.datos_hasta)}
    </Pill>
  )
}

function CoverageHint({ values, facets }: FilterEditor) {
  const t = useTexts(boardTexts)
  const coverage = dataCoverageOfPeriod(values, facets)
  if (!coverage) return null
  const span = { from: formatDateOrEmpty(facets?.datos_desde), to: formatDateOrEmpty(facets?.datos_hasta) }
  return (
    <p role="status" className={`text-note ${coverage === 'none' ? 'text-warn' : 'text-muted'}`}>
      {coverage === 'none' ? `${t('board.no_period')} ${t('board.data_span', span)}` : t('board.covers_all')}
    </p>
  )
}

/**
 * The filters of a section, in two rows that stay at the top while the widgets scroll. On a page of medium width, only
 * the first row stays there. On a phone, both rows become a single one that scrolls sideways.
 */
export function SectionFilterBar({ offered, facetsPending, chartsHidden, toggleCharts, ...editor }: Props) {
  const t = useTexts(boardTexts)
  const bar = useRef<HTMLElement>(null)
  const firstRow = useRef<HTMLDivElement>(null)
  useBarHeightCssVariable(bar, firstRow)
  const search = useSearchText(editor)
  const showsPeriod = offered.keys.includes('periodo')
  // With a filter for platforms and one for stores, the second row is full, except on the widest pages.
  const crowded = ['plataforma', 'comercio'].every((key) => offered.keys.includes(key))
  const range = crowded ? RANGE_CLASSES.crowded : RANGE_CLASSES.roomy
  // On a phone, the controls after the search and the period are usually scrolled out of view. So describe their
  // values, such as the chosen store, below the bar.
  const scrolledAway = describeFilters(editor, { keys: offered.keys.filter((key) => key !== 'periodo') }, t)
  const chartSwitch = t(chartsHidden ? 'board.show_charts' : 'board.hide_charts')

  function clear() {
    search.changeText('')
    editor.setValues({})
    // The button disappears with the last filter, so move the focus into the bar.
    bar.current?.querySelector<HTMLElement>('[tabindex]:not(:empty)')?.focus({ preventScroll: true })
  }

  return (
    <>
      <section ref={bar} aria-label={t('board.filters')} className={STICKY_BAR}>
        <div
          ref={shadeScrollEdges}
          className="control-strip flex @lg:@max-5xl:contents @lg:flex-col gap-2 @max-lg:overflow-x-auto px-3 py-2.5 low:py-1.5 md:px-6"
        >
          <div ref={firstRow} tabIndex={-1} className={`${ROW} ${STICKY_ROW} items-start empty:hidden`}>
            {offered.search && (
              <SearchBox
                value={search.text}
                onChange={search.changeText}
                label={t('board.search')}
                placeholder={t('board.search_hint')}
                clearLabel={t('board.clear')}
                className="w-44 max-w-64 shrink-0 grow @lg:w-32"
              />
            )}
            {showsPeriod && <PeriodControls {...editor} />}
          </div>
          <div
            tabIndex={-1}
            className={`${ROW} items-center @lg:@max-5xl:mb-2 @lg:@max-5xl:[:empty+&]:mt-2 low:mb-1! ${facetsPending ? 'min-h-8' : 'empty:hidden'}`}
          >
            <FacetControls {...editor} keys={offered.keys} />
            {showsPeriod && <DateKindSwitch {...editor} className="@max-lg:hidden @5xl:hidden" />}
            {hasFilterToClear(editor.values, offered) && (
              <ActionButton type="button" variant="ghost" onClick={clear} className="px-2 not-disabled:hover:bg-hover">
                <CloseIcon />
                {t('board.clear')}
              </ActionButton>
            )}
            {offered.chartSwitch && (
              <ActionButton
                type="button"
                variant={chartsHidden ? 'secondary' : 'ghost'}
                title={chartSwitch}
                aria-pressed={chartsHidden}
                onClick={toggleCharts}
                className="ml-auto px-2 not-disabled:hover:bg-hover"
              >
                {chartsHidden ? <EyeIcon /> : <EyeSlashIcon />}
                {/* Show only the icon at this width. With the label, the row would wrap as soon as the button "Limpiar"
                    appears. */}
                <span className="@4xl:@max-5xl:sr-only">{chartSwitch}</span>
              </ActionButton>
            )}
            {showsPeriod && (
              <DataRange
                {...editor}
                className={`${range.inRow} ${offered.chartSwitch ? '' : '@5xl:not-only:ml-auto'}`}
              />
            )}
          </div>
        </div>
      </section>
      <PrintOnly text={describeFilters(editor, offered, t)} className="pb-3" />
      {(showsPeriod || scrolledAway) && (
        <div
          className={`flex flex-wrap items-center gap-x-4 *:mb-2 low:*:mb-1 print:hidden ${facetsPending ? range.roomBelow : ''}`}
        >
          {scrolledAway && <p className="text-note @lg:hidden">{scrolledAway}</p>}
          {showsPeriod && <DataRange {...editor} className={range.below} />}
          {showsPeriod && <CoverageHint {...editor} />}
        </div>
      )}
    </>
  )
}
