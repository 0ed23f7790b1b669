import { joinWithDots } from '#base/text.ts'
import type { MatchItem, SettlementMatch } from '#core/api/cardReconciliationRecords.ts'
import { ArrowRightIcon } from '#locale/brivokUiIcons.ts'
import { formatDateOrEmpty } from '#locale/formatDates.ts'
import { formatMoney, MISSING } from '#locale/formatNumbers.ts'
import { useReconcileTexts } from '../texts.ts'
import { matchSideLabels } from './matchLabels.ts'
import { sidesOfMatch } from './matchRules.ts'

type SideProps = { name: string; items: MatchItem[] }

const TWO_SIDES = 'grid grid-cols-1 gap-x-3 gap-y-1.5 text-compact sm:grid-cols-[minmax(0,1fr)_1rem_minmax(0,1fr)]'

function MatchSideSummary({ name, items }: SideProps) {
  const more = items.length - 1
  return (
    <div>
      <div className="text-caption text-muted">{more > 0 ? `${name} (${items.length})` : name}</div>
      {/* Never truncate the text: it ends with the number that the user has to compare. */}
      <div className="wrap-anywhere">
        {items[0]?.etiqueta || MISSING}
        {more > 0 && <span className="text-muted"> +{more}</span>}
      </div>
    </div>
  )
}

function MatchSideItems({ name, items }: SideProps) {
  return (
    <div className="sm:last:col-start-3">
      <h3 className="text-caption text-muted">{name}</h3>
      <ul className="mt-1 space-y-1.5">
        {items.map(({ etiqueta, fecha, importe }, index) => (
          <li key={index} className="wrap-anywhere">
            {etiqueta}
            <div className="figures text-muted text-note">
              {joinWithDots(formatDateOrEmpty(fecha), formatMoney(importe, null, ''))}
            </div>
          </li>
        ))}
      </ul>
    </div>
  )
}

export function MatchSides({ match }: { match: SettlementMatch }) {
  const [nameA, nameB] = matchSideLabels(match, useReconcileTexts())
  const [a, b] = sidesOfMatch(match)
  return (
    <div className={`${TWO_SIDES} items-center rounded-control bg-soft px-3 py-2`}>
      <MatchSideSummary name={nameA} items={a} />
      <ArrowRightIcon className="size-4 text-muted max-sm:hidden" />
      <MatchSideSummary name={nameB} items={b} />
    </div>
  )
}

export function MatchDetail({ id, match }: { id: string; match: SettlementMatch }) {
  const t = useReconcileTexts()
  const [nameA, nameB] = matchSideLabels(match, t)
  const [a, b] = sidesOfMatch(match)
  return (
    <section id={id} aria-label={t('rec.detail')} className={`${TWO_SIDES} border-t px-3 pt-3 pb-1`}>
      <MatchSideItems name={nameA} items={a} />
      <MatchSideItems name={nameB} items={b} />
    </section>
  )
}
