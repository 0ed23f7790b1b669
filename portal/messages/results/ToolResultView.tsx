import { memo, type ReactNode, useMemo } from 'react'
import { useNavigate } from 'react-router'
import { asRecord, asText } from '#base/values.ts'
import type { ToolPart } from '#conversations/messageTypes.ts'
import { useLanguage } from '#locale/language.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { messageTexts } from '#locale/texts/messages.ts'
import { useTexts } from '#locale/translate.ts'
import { CardView } from '../cards/CardView.tsx'
import { cardRegistry } from '../cards/cardRegistry.tsx'
import { parseCard } from '../cards/parseCard.ts'
import { preloadAnswerCode } from '../preloadAnswerCode.ts'
import type { QuestionChoice } from '../questions/questionChoice.ts'
import { ToolResultBoundary } from '../ToolResultBoundary.tsx'
import { chooseView, type ViewName } from './chooseView.ts'
import { DesignApprovalResult, PdfResult } from './DocumentResults.tsx'
import { presentedResultsAsSteps } from './hiddenParts.ts'
import * as lazy from './lazyViews.tsx'
import { ScreenLink } from './ScreenLinks.tsx'
import { AnsweredQuestion, BatchResult, ChartResult, NewSectionLink, WidgetResult } from './SmallResults.tsx'
import { cardKindOf } from './subjects.ts'
import { effectiveResult, presentedResultsOf, reconciliationCardOf, type ToolResult } from './toolResult.ts'

type Props = {
  part: ToolPart
  choice?: QuestionChoice
  /** Whether to hide the result, because another result replaces it. Some views, such as forms, are shown even then. */
  hide: boolean
  cid: string
  ultimaConciliacion?: ToolResult
}

function MailDraft({ r }: { r: ToolResult }) {
  return <lazy.MailDraftCard r={r} l={useLanguage()} navigate={useNavigate()} />
}

function NamedView({ view, part, cid, choice }: Props & { view: ViewName }) {
  const t = useTexts(chatTexts, messageTexts)
  const data = effectiveResult(part)
  const r = asRecord(data)
  const views: Record<ViewName, () => ReactNode> = {
    reminders: () => <lazy.RemindersView data={data} l={t.language} />,
    audit: () => <lazy.CollectionsAuditView data={data} l={t.language} />,
    documents: () => <lazy.DocumentListView data={data} l={t.language} />,
    invoices: () => <lazy.InvoiceListView data={data} l={t.language} />,
    inbox: () => <lazy.InboxHookCard id={asText(r.id)} nombre={asText(r.nombre)} />,
    secureForm: () => <p className="text-compact text-muted">{t('msg.secure_form')}</p>,
    mail: () => <MailDraft r={r} />,
    batch: () => <BatchResult r={r} />,
    designPreview: () => <PdfResult r={r} cid={cid} invoiceDesign />,
    designApproval: () => <DesignApprovalResult r={r} />,
    image: () => <lazy.AiImageCard r={r} />,
    pdf: () => <PdfResult r={r} cid={cid} />,
    file: () => <lazy.FileArtifactCard r={r} conversationId={cid} />,
    chart: () => <ChartResult r={r} />,
    answeredQuestion: () => <AnsweredQuestion r={r} answer={choice?.answer} />,
    documentsRead: () => <lazy.DocumentsReadCard r={r} />,
    documentsSent: () => <lazy.DocumentsSentCard r={r} />,
    request: () => <lazy.WorkerRequestCard r={r} cid={cid} />,
    widget: () => <WidgetResult r={r} cid={cid} />,
    canvas: () => (
      <ToolResultBoundary loading={t('msg.canvas_loading')}>
        <lazy.CanvasCard id={String(r.id)} cid={cid} />
      </ToolResultBoundary>
    ),
    section: () => <NewSectionLink section={r} cid={cid} />,
    template: () => <NewSectionLink section={asRecord(r.seccion)} cid={cid} />,
    reconciliation: () => <ScreenLink url={r.abrir} label={t('chat.ver_conciliacion')} />,
  }
  return views[view]()
}

function ResultCard({ part, cid, choice, ultimaConciliacion }: Props) {
  const language = useLanguage()
  const result = (cardKindOf(part) === 'conciliacion' && ultimaConciliacion) || effectiveResult(part)
  const card = useMemo(() => parseCard(result), [result])
  return card && <CardView card={card} l={language} cid={cid} choice={choice} />
}

// Do not preload the two large views, since they show a message while they are loading.
const { WidgetCard, CanvasCard, ...smallViews } = lazy
preloadAnswerCode(() => {
  for (const view of [...cardRegistry.values(), ...Object.values(smallViews)]) {
    if ('preload' in view) void view.preload()
  }
})

/** Shows the result of a step, if there is something to show. Use this inside a `ToolResultBoundary`. */
export const ToolResultView = memo(function Step(props: Props): ReactNode {
  if (presentedResultsOf(props.part).length > 0) {
    // If the step is hidden only because another card shows its reconciliation, still show the other results of the
    // step, such as a file.
    const staysVisible = (step: ToolPart) => reconciliationCardOf(props.part) && cardKindOf(step) !== 'conciliacion'
    return presentedResultsAsSteps(props.part).map((step, index) => (
      <ToolResultBoundary key={index}>
        <Step {...props} part={step} hide={props.hide && !staysVisible(step)} />
      </ToolResultBoundary>
    ))
  }
  const view = chooseView(props.part, props.hide)
  return view === 'card' ? <ResultCard {...props} /> : view && <NamedView view={view} {...props} />
})
