import { useQuery } from '@tanstack/react-query'
import { useId, useRef, useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { boardQuery } from '#core/queries.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { ArrowsRightLeftIcon, CheckIcon, ClockIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import type { CardProps } from '../cards/parseCard.ts'
import { CardFrame } from '../cards/parts/CardFrame.tsx'
import { trimmedText } from '../cards/parts/cardValues.ts'
import { SummaryCard } from '../cards/SummaryCard.tsx'
import { ScreenButton } from '../results/ScreenLinks.tsx'
import { stopAutoScroll } from '../scrollEvents.ts'
import { findReviewPage } from './findReviewPage.ts'
import { MatchingMethodView } from './MatchingMethodView.tsx'
import { MatchExamplesView, UnmatchedMovementsView } from './MovementViews.tsx'
import { normaliseReconciliationCard, type Reconciliation } from './normaliseReconciliationCard.ts'
import { ReconciliationProgress } from './ReconciliationProgress.tsx'

function availableViews({ a, b, examples, kinds, months }: Reconciliation) {
  return [
    {
      value: 'pending',
      label: `Sin cruzar (${formatNumber(a.unpaired + b.unpaired)})`,
      View: UnmatchedMovementsView,
      available: a.pending.length + b.pending.length > 0,
    },
    {
      value: 'examples',
      label: `Ejemplos (${examples.length})`,
      View: MatchExamplesView,
      available: examples.length > 0,
    },
    {
      value: 'method',
      label: 'Cómo se cruzó',
      View: MatchingMethodView,
      available: kinds.length > 0 || months.length > 1,
    },
  ].filter(({ available }) => available)
}

function DetailTabs(reconciliation: Reconciliation) {
  const id = useId()
  const panel = useRef<HTMLDivElement>(null)
  const [chosen, setChosen] = useState<string>()
  const views = availableViews(reconciliation)
  // The chosen view may have disappeared because of new results. In that case, show the first view.
  const open = views.find(({ value }) => value === chosen) ?? views[0]
  if (!open) return null
  function choose(view: string) {
    stopAutoScroll(panel.current)
    setChosen(view)
  }
  return (
    <>
      <ViewTabs
        items={views}
        value={open.value}
        onChange={choose}
        label="Detalle de la conciliación"
        overflow="scroll"
        idBase={id}
      />
      <div
        ref={panel}
        id={`${id}-panel`}
        role="tabpanel"
        aria-labelledby={`${id}-tab-${open.value}`}
        className="flex flex-col gap-3"
      >
        <open.View {...reconciliation} />
      </div>
    </>
  )
}

function ReviewFooter({ reconciliation, runId }: { reconciliation: Reconciliation; runId: string }) {
  const { data: sections = [] } = useQuery({ ...boardQuery, staleTime: 60_000 })
  const { name, url } = findReviewPage(reconciliation, sections, runId)
  return (
    <div className="flex flex-wrap items-center gap-x-4 gap-y-2 border-line border-t pt-3">
      <p className="flex-1 basis-56 text-muted text-note">
        {reconciliation.proposed
          ? `Revisá y confirmá estas coincidencias en ${name}.`
          : `Los cruces ya quedaron confirmados; podés revisarlos o deshacer cualquiera en ${name}.`}
      </p>
      <ScreenButton url={url} label={`Ver en ${name}`} />
    </div>
  )
}

export function ConciliacionCard({ card: { titulo, resumen, datos } }: CardProps) {
  const reconciliation = normaliseReconciliationCard(datos.tarjeta)
  if (!reconciliation) return (titulo || resumen) && <SummaryCard title={titulo ?? 'Conciliación'} summary={resumen} />
  const { proposed, period, a, b } = reconciliation
  const tone = proposed ? 'warn' : 'ok'
  const badge = (
    <Pill tone={tone} className="[&_svg]:size-3.5">
      {proposed ? <ClockIcon /> : <CheckIcon />}
      <span>{proposed ? 'Por confirmar' : 'Confirmada'}</span>
    </Pill>
  )
  return (
    <CardFrame
      lang="es"
      icon={ArrowsRightLeftIcon}
      tone={tone}
      overline={joinWithDots('Conciliación', period)}
      title={a.name}
      description={`contra ${b.name}`}
      aside={badge}
    >
      <ReconciliationProgress {...reconciliation} />
      <DetailTabs {...reconciliation} />
      <ReviewFooter reconciliation={reconciliation} runId={trimmedText(datos.corrida)} />
    </CardFrame>
  )
}
