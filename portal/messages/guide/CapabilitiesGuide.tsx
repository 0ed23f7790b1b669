/*
 * Draws a card that presents the assistant's capabilities by area, with example prompts to send.
 * The card's raw data is parsed into areas, and two pieces of state, the search text and the index
 * of the open area, decide what is drawn. Without a search, the browser shows all areas or the
 * open one; with a search, the matching areas take its place. Typing and choosing an area both go
 * through one function, and a click on an example hands its prompt to the card's choice handler.
 */
import { useRef, useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { SparklesIcon, UploadIcon } from '#locale/brivokUiIcons.ts'
import type { CardProps } from '../cards/parseCard.ts'
import { CardFrame, Overline } from '../cards/parts/CardFrame.tsx'
import { CardNote } from '../cards/parts/CardNote.tsx'
import { createCardTranslator } from '../cards/parts/createCardTranslator.ts'
import { stopAutoScroll } from '../scrollEvents.ts'
import { parseCategories, parseFeaturedPrompts, searchCategories } from './capabilities.ts'
import { CapabilityCategorySection, GUIDE_GRID, PromptButton } from './GuideAreas.tsx'
import { GuideBrowser } from './GuideBrowser.tsx'
import { GuideStatus } from './GuideStatus.tsx'

export function CapabilitiesGuide({ card: { titulo, resumen, datos }, l, choice }: CardProps) {
  const t = createCardTranslator(l)
  const areas = parseCategories(datos.categorias)
  // Gives -1, which stands for all areas, if no area has the requested id. The index counts the
  // parsed areas, from which unusable entries have been dropped. React runs this function on the
  // first render alone, so later data does not move the selection.
  const [selected, setSelected] = useState(() => areas.findIndex(({ id }) => id === datos.categoria_activa))
  const [search, setSearch] = useState('')
  const field = useRef<HTMLInputElement>(null)
  // Must stay below the hooks, since React needs them to be called in the same order on each
  // render.
  if (!areas.length) return null

  const total = areas.flatMap(({ items }) => items).length
  // Undefined means that there is no search, and an empty list means that nothing matched. The
  // first shows the browser, the second the "no match" message, so the two must stay distinct.
  const found = search.trim() ? searchCategories(areas, search) : undefined
  // Suggestions belong to the start view. An open area hides them, and so does a search without
  // matches, since an empty array is truthy. With -1, `areas[selected]` is undefined.
  const featured = found || areas[selected] ? [] : parseFeaturedPrompts(datos.destacadas)
  const onSend = choice?.onChoose

  /**
   * Changes the search or the area. This also changes the guide's height, so first turn off the conversation's
   * auto-scroll. Otherwise the guide would scroll out of view.
   */
  function changeSearchOrArea(text: string, index = selected) {
    stopAutoScroll(field.current)
    setSearch(text)
    // A call with the text alone keeps the selected area, so that it is open again once the search
    // is cleared.
    setSelected(index)
  }

  return (
    <CardFrame
      icon={SparklesIcon}
      overline={t('guide.overline')}
      title={titulo ?? t('guide.title')}
      description={resumen}
      aside={
        <p className="@max-md:basis-full @max-md:pl-12 text-caption text-muted">
          {joinWithDots(t.count('guide.areas', areas.length), t.count('guide.capabilities', total))}
        </p>
      }
    >
      <GuideStatus status={datos.estado} l={l} />
      <SearchBox
        ref={field}
        label={t('guide.search')}
        placeholder={t('guide.search_hint')}
        value={search}
        onChange={changeSearchOrArea}
      />
      {featured.length > 0 && (
        <div className="space-y-2">
          <Overline>{t('guide.try')}</Overline>
          <div className={GUIDE_GRID}>
            {featured.map(({ label, prompt, icon: Icon }, index) => (
              <PromptButton key={index} prompt={prompt} onSend={onSend}>
                <Icon className="text-accent" />
                <span className="min-w-0 *:block *:truncate">
                  <span className="font-semibold">{label}</span>
                  <span className="text-muted text-note">{prompt}</span>
                </span>
              </PromptButton>
            ))}
          </div>
        </div>
      )}
      {!found && (
        <GuideBrowser
          areas={areas}
          total={total}
          selected={selected}
          onSelect={(index) => changeSearchOrArea(search, index)}
          onSend={onSend}
          l={l}
        />
      )}
      {found?.map((area, index) => (
        <CapabilityCategorySection key={index} area={area} l={l} onSend={onSend} />
      ))}
      {found?.length === 0 && (
        <div role="status" className="rounded-control bg-soft px-4 py-5 text-center">
          <p className="font-semibold">{t('guide.no_match')}</p>
          <p className="text-muted text-note">{t('guide.ask_anyway')}</p>
        </div>
      )}
      <CardNote icon={UploadIcon}>{t('guide.drop_files')}</CardNote>
    </CardFrame>
  )
}
