import { Link } from 'react-router'
import { joinWithDots } from '#base/text.ts'
import { asNumber, asRecord, asText } from '#base/values.ts'
import type { WidgetRecord } from '#core/api/boardRecords.ts'
import { safePortalPath } from '#core/safeUrls.ts'
import { buttonVariants } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { messageTexts } from '#locale/texts/messages.ts'
import { useTexts } from '#locale/translate.ts'
import { recordsOf } from '../cards/parts/cardValues.ts'
import { SummaryCard } from '../cards/SummaryCard.tsx'
import { ToolResultBoundary } from '../ToolResultBoundary.tsx'
import { WidgetCard } from './lazyViews.tsx'
import { SectionLink } from './ScreenLinks.tsx'
import { idAsText, type ToolResult } from './toolResult.ts'

const MAX_ANSWER_LENGTH = 240

/** Returns the value as a widget without checking it. `WidgetCard` has an error boundary for invalid records. */
const castToWidget = (value: unknown) => asRecord(value) as WidgetRecord

function formatCount(value: unknown): string {
  const count = asNumber(value)
  return count === undefined ? MISSING : formatNumber(count)
}

export function BatchResult({ r }: { r: ToolResult }) {
  const t = useTexts(messageTexts)
  const screen = safePortalPath(r.abrir)
  const counts = { total: formatCount(r.total), prepared: formatCount(r.prepared), issues: formatCount(r.issues) }
  return (
    <SummaryCard title={r.name} summary={t('msg.batch_counts', counts)}>
      {screen && (
        <Link to={screen} className={buttonVariants()}>
          {t('msg.batch_open')}
        </Link>
      )}
    </SummaryCard>
  )
}

export function ChartResult({ r }: { r: ToolResult }) {
  const t = useTexts(messageTexts)
  const note = asText(asRecord(r.publico).nota)
  return (
    <div className="flex flex-col gap-2">
      {Boolean(r.ejemplo) && <Pill className="self-start">{t('msg.chart_example')}</Pill>}
      {note && <p className="text-compact text-muted">{note}</p>}
      <ToolResultBoundary loading={t('msg.chart_loading')}>
        <WidgetCard w={castToWidget(r.widget)} preview interactiveSnapshot />
      </ToolResultBoundary>
    </div>
  )
}

export function WidgetResult({ r, cid }: { r: ToolResult; cid: string }) {
  const t = useTexts(chatTexts)
  return (
    <>
      <WidgetCard w={castToWidget(r)} />
      <SectionLink cid={cid} sectionId={idAsText(r.seccion_id)} label={`${t('chat.ver_en')} ${asText(r.seccion)}`} />
    </>
  )
}

export function NewSectionLink({ section, cid }: { section: Record<string, unknown>; cid: string }) {
  const t = useTexts(chatTexts)
  return (
    <SectionLink
      cid={cid}
      sectionId={idAsText(section.id)}
      label={`${t('chat.abrir_seccion')} ${asText(section.titulo)}`}
      fallback={<SummaryCard title={section.titulo} summary={section.resumen} />}
    />
  )
}

/** Questions that the user has answered. Open questions are shown above the composer instead. */
export function AnsweredQuestion({ r, answer }: { r: ToolResult; answer?: string }) {
  if (!answer) return null
  const questions = joinWithDots(...recordsOf(r.preguntas).map(({ pregunta }) => pregunta))
  return (
    <div className="wrap-anywhere border-l-2 pl-3.5 text-compact text-muted leading-5">
      <p>{questions || asText(r.pregunta)}</p>
      <p>→ {answer.length > MAX_ANSWER_LENGTH ? `${answer.slice(0, MAX_ANSWER_LENGTH)}…` : answer}</p>
    </div>
  )
}
