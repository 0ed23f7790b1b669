/*
 * Turns the loosely typed status of a workspace into a row of pills. Connected platforms come
 * first, and the other facts follow as plain pills.
 */
import { summarizeNames } from '#base/text.ts'
import { asNumber, asRecord } from '#base/values.ts'
import { Pill } from '#core/ui/Pill.tsx'
import type { Language } from '#locale/language.ts'
import { nonBlankTexts } from '../cards/parts/cardValues.ts'
import { createCardTranslator } from '../cards/parts/createCardTranslator.ts'

/** Shows what the user's workspace already has: connections, sections and data. */
export function GuideStatus({ status, l }: { status: unknown; l: Language }) {
  const t = createCardTranslator(l)
  const record = asRecord(status)
  const names = nonBlankTexts(record.plataformas)
  // The stated total can exceed the number of names. With a total of 5 and two names, the pill
  // counts 5, and the summary receives both figures. Without a total, the names are counted.
  const platforms = asNumber(record.total_plataformas) ?? names.length
  // A missing number counts as 0, and 0 produces no pill.
  const [sections, objects] = [asNumber(record.secciones) ?? 0, asNumber(record.objetos) ?? 0]
  // A condition that fails leaves a falsy value in place of a text, so the list is filtered before
  // it is drawn.
  const others = nonBlankTexts([
    sections > 0 && t.count('guide.sections', sections),
    objects > 0 && t.count('guide.objects', objects),
    record.correo_conectado && t('guide.mail'),
    record.drive_conectado && t('guide.drive'),
  ])
  // Without any pill the row is hidden, so that it takes up no space in the card.
  return (
    <div className="flex flex-wrap gap-1.5 empty:hidden">
      {platforms > 0 && (
        <Pill tone="ok" className="max-w-full">
          <span className="size-1.5 shrink-0 rounded-full bg-current" />
          {t.count('guide.platforms', platforms)}
          {names.length > 0 && (
            <span className="@max-xl:hidden truncate font-medium">{` · ${summarizeNames(names, platforms)}`}</span>
          )}
        </Pill>
      )}
      {others.map((words) => (
        <Pill key={words}>{words}</Pill>
      ))}
    </div>
  )
}
