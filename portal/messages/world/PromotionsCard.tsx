import { asNumber, asText } from '#base/values.ts'
import { safeWebUrl } from '#core/safeUrls.ts'
import { TagIcon } from '#locale/brivokUiIcons.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import type { CardProps } from '../cards/parseCard.ts'
import { CardFrame } from '../cards/parts/CardFrame.tsx'
import { CardNote } from '../cards/parts/CardNote.tsx'
import { CardRow, CardRows } from '../cards/parts/CardRows.tsx'
import { nonBlankTexts, recordsOf, trimmedText } from '../cards/parts/cardValues.ts'
import { createCardTranslator } from '../cards/parts/createCardTranslator.ts'
import { ExpandableRows } from '../cards/parts/ExpandableRows.tsx'

function parsePromotions(list: unknown) {
  return recordsOf(list).flatMap(({ comercio, beneficio, vigente_hasta, url, porcentaje }) => {
    const [merchant, benefit, lastDay] = [comercio, beneficio, vigente_hasta].map(trimmedText)
    const href = /^https:\/\//i.test(asText(url)) && safeWebUrl(url)
    const percent = asNumber(porcentaje) ?? (trimmedText(porcentaje) || undefined)
    const discount = percent === undefined ? MISSING : `${percent}%`
    return merchant && benefit && lastDay && href ? { merchant, benefit, lastDay, href, discount } : []
  })
}

export function PromotionsCard({ card: { titulo = 'Promociones', resumen, datos }, l }: CardProps) {
  const t = createCardTranslator(l)
  const promotions = parsePromotions(datos.filas)
  if (!promotions.length) return null
  const total = asNumber(datos.total) ?? 0
  const source = trimmedText(datos.fuente)
  const footer = nonBlankTexts([
    total > promotions.length && `Mostramos ${promotions.length} de ${total}.`,
    source && `Fuente: ${source}`,
  ]).join(' ')
  return (
    <CardFrame icon={TagIcon} title={titulo} description={resumen}>
      <ExpandableRows rows={promotions} visibleCount={6}>
        {(shown) => (
          <CardRows>
            {shown.map(({ merchant, benefit, lastDay, href, discount }, index) => (
              <CardRow
                key={index}
                lead={
                  <span className="figures grid h-9.5 min-w-14 shrink-0 place-items-center rounded-control bg-soft px-1.5 font-bold">
                    {discount}
                  </span>
                }
                title={
                  <a
                    href={href}
                    target="_blank"
                    rel="noopener noreferrer"
                    title={merchant}
                    className="block truncate hover:underline"
                  >
                    {merchant}
                  </a>
                }
                facts={
                  <span title={benefit} className="block truncate">
                    {benefit}
                  </span>
                }
                figure={
                  <span className="font-medium text-muted text-note">{t('card.until', { when: t.day(lastDay) })}</span>
                }
              />
            ))}
          </CardRows>
        )}
      </ExpandableRows>
      {footer && <CardNote>{footer}</CardNote>}
    </CardFrame>
  )
}
