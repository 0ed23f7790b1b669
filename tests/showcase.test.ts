// The demonstration must have an example of every view, card and kind of widget.
import { expect, expectTypeOf, test } from 'vitest'
import { asRecord } from '#base/values.ts'
import type { ToolPart } from '#conversations/messageTypes.ts'
import type { SectionRecord } from '#core/api/boardRecords.ts'
import type { ConversationSummary } from '#core/api/conversationRecords.ts'
import type { HistoryPage } from '#core/chat/historyRecords.ts'
import { GUIDE_AREAS } from '#demo/agent/guideAreas.ts'
import { createDemoApp } from '#demo/app.ts'
import { cardRegistry } from '#messages/cards/cardRegistry.tsx'
import { chooseView, type ViewName } from '#messages/results/chooseView.ts'
import { effectiveResult } from '#messages/results/toolResult.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { WIDGET_KINDS } from '#widgets/kinds.tsx'

/** The sample company has no reconciliation of settlements, and one of a bank account would be shown instead. */
const WITHOUT_RECORDS = 'conciliacion_liquidaciones'
const CHART_KINDS = ['barras', 'columnas', 'linea', 'area', 'apilado', 'dona', 'desglose']
const VIEWS = [
  ...(['reminders', 'audit', 'documents', 'invoices', 'inbox', 'secureForm', 'mail', 'batch'] as const),
  ...(['designPreview', 'designApproval', 'image', 'pdf', 'file', 'chart', 'answeredQuestion', 'request'] as const),
  ...(['documentsRead', 'documentsSent', 'widget', 'canvas', 'section', 'template', 'reconciliation'] as const),
]
expectTypeOf(VIEWS).items.toEqualTypeOf<ViewName>()

const { app } = await createDemoApp({ pace: 0, today: '2026-06-18' })
const { call, read } = await signIn(app, 'admin')

async function askAndGetSteps(text: string) {
  const { id } = await read<ConversationSummary>('POST', '/conversations')
  await (await call('POST', `/conversations/${id}/chat`, { text })).text()
  const { messages } = await read<HistoryPage>('GET', `/conversations/${id}`)
  return messages.flatMap((row) => (row.role === 'tool' ? ({ ...row, kind: 'tool' } as ToolPart) : []))
}

test('every view, card and kind of widget appears in the guide, a section or a template', async () => {
  const requests = (await GUIDE_AREAS.load()).flatMap(({ items }) => items.map(([, , request]) => request))
  const steps: ToolPart[] = []
  for (const request of new Set(['¿Qué podés hacer?', ...requests])) steps.push(...(await askAndGetSteps(request)))
  const sections = await read<SectionRecord[]>('GET', '/board')
  for (const { id } of await read<Array<{ id: string }>>('GET', '/templates'))
    sections.push(await read<SectionRecord>('GET', `/templates/${id}/vista-previa`))

  const views = steps.map((step) => chooseView(step, false))
  const cards = steps.map((step) => asRecord(effectiveResult(step)).card)
  const kinds = sections.flatMap(({ widgets }) => widgets.map(({ tipo }) => tipo))
  const missing = (all: string[], found: unknown[]) => all.filter((each) => !found.includes(each))
  expect({
    views: missing(VIEWS, views),
    cards: missing([...cardRegistry.keys()], cards),
    kinds: missing([...Object.keys(WIDGET_KINDS), ...CHART_KINDS], [...kinds, WITHOUT_RECORDS]),
  }).toEqual({ views: [], cards: [], kinds: [] })
})
