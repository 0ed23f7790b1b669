/*
 * Lets the user move between an overview of all areas and a single open one, by tabs, tiles or a
 * back button. The parent owns the selection: a click reports an index through `onSelect`, and the
 * view changes when the parent passes the new `selected` down. The tabs and the panel share an id
 * prefix, which ties them together for screen readers.
 */
import { useId, useRef } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { ArrowLeftIcon } from '#locale/brivokUiIcons.ts'
import type { Language } from '#locale/language.ts'
import { createCardTranslator } from '../cards/parts/createCardTranslator.ts'
import type { CapabilityCategory } from './capabilities.ts'
import { CapabilityCategorySection, CapabilityCategoryTile, GUIDE_GRID, type SendPrompt } from './GuideAreas.tsx'

type Props = {
  areas: CapabilityCategory[]
  total: number
  /** The index of the open area, or -1 for all areas. */
  selected: number
  /**
   * Receives -1 when the user returns to all areas.
   */
  onSelect: (index: number) => void
  onSend: SendPrompt
  l: Language
}

export function GuideBrowser({ areas, total, selected, onSelect, onSend, l }: Props) {
  const t = createCardTranslator(l)
  const id = useId()
  const panel = useRef<HTMLDivElement>(null)
  // Undefined for -1, which makes the panel show the tiles.
  const openedArea = areas[selected]
  // Tab values are strings, so indexes are converted both ways: the area at index 2 has the value
  // "2", and `Number` turns it back into 2. The first tab must keep "-1" to agree with `selected`.
  const tabs = [
    { value: '-1', label: t('guide.all'), count: total, countLabel: t.count('guide.capabilities', total) },
    ...areas.map(({ titulo, icon }, index) => ({ value: String(index), label: titulo, icon })),
  ]

  /** Opens an area. Moves the focus to the panel, since the clicked button disappears. */
  function openArea(index: number) {
    // Focus moves while the clicked button still exists; if it were removed first, the focus would
    // be lost to the page. The panel can take focus by script because of its `tabIndex` of -1. The
    // tabs call `onSelect` directly, since they stay in place.
    panel.current?.focus({ preventScroll: true })
    onSelect(index)
  }

  return (
    <>
      <ViewTabs
        items={tabs}
        value={String(selected)}
        onChange={(value) => onSelect(Number(value))}
        label={t('guide.categories')}
        idBase={id}
      />
      <div
        ref={panel}
        id={`${id}-panel`}
        role="tabpanel"
        aria-labelledby={`${id}-tab-${selected}`}
        tabIndex={-1}
        className="outline-none"
      >
        {openedArea ? (
          <>
            <ActionButton
              type="button"
              variant="ghost"
              size="sm"
              onClick={() => openArea(-1)}
              className="mb-2 -ml-2.5 text-muted"
            >
              <ArrowLeftIcon />
              {t('guide.back')}
            </ActionButton>
            <CapabilityCategorySection area={openedArea} l={l} onSend={onSend} />
          </>
        ) : (
          <div className={GUIDE_GRID}>
            {areas.map((area, index) => (
              <CapabilityCategoryTile key={index} area={area} onSelect={() => openArea(index)} />
            ))}
          </div>
        )}
      </div>
    </>
  )
}
