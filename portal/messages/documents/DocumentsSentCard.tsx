import { useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { asNumber, isRecord } from '#base/values.ts'
import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { PaperAirplaneIcon } from '#locale/brivokUiIcons.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { useTexts } from '#locale/translate.ts'
import { CardFrame } from '../cards/parts/CardFrame.tsx'
import { CardRow, CardRows } from '../cards/parts/CardRows.tsx'
import { ScrollBox } from '../cards/parts/CardTable.tsx'
import { lookUp, recordsOf, trimmedText } from '../cards/parts/cardValues.ts'
import { FoldButton } from '../cards/parts/ExpandableRows.tsx'
import type { ToolResult } from '../results/toolResult.ts'
import { type ChatTextKey, useOutcomeSummary } from './outcomeSummary.ts'
import { SendPreview } from './SendPreview.tsx'

type StateLabel = [labelKey: ChatTextKey, tone: PillTone]

const SENT_STATE_LABELS: Record<string, StateLabel> = {
  enviado: ['chat.enviado', 'ok'],
  duplicado: ['chat.ya_cargado', 'neutral'],
  ya_enviado: ['chat.ya_enviado', 'neutral'],
  omitido: ['chat.no_envia', 'warn'],
  error: ['chat.error_estado', 'bad'],
  simulado: ['chat.listo_enviar', 'accent'],
}

const SIMULATION_COUNTS = {
  listos: 'chat.listos_enviar',
  omitidos: 'chat.no_envian',
  ya_enviados: 'chat.ya_enviados',
  errores: 'chat.con_error',
} as const
const SENDING_COUNTS = {
  enviados: 'chat.enviados',
  duplicados: 'chat.ya_cargados',
  ya_enviados: 'chat.ya_enviados_antes',
  omitidos: 'chat.no_envian',
  errores: 'chat.con_error',
} as const

/** Returns the overall state. It is "Enviado" only if something was sent. */
function overallStateLabel(r: ToolResult, rows: Record<string, unknown>[]): StateLabel | undefined {
  if (r.simulado) return ['chat.simulacion', 'accent']
  const hasAny = (count: unknown, state: string) =>
    Boolean(asNumber(count)) || rows.some(({ estado }) => estado === state)
  const failed = hasAny(r.errores, 'error')
  if (hasAny(r.enviados, 'enviado')) return ['chat.enviado', failed ? 'warn' : 'ok']
  return failed ? ['chat.error_estado', 'bad'] : undefined
}

function SentDocumentRow({ row }: { row: Record<string, unknown> }) {
  const t = useTexts(chatTexts)
  const state = trimmedText(row.estado)
  const [labelKey, tone] = lookUp(SENT_STATE_LABELS, state) ?? []
  return (
    <CardRow
      title={joinWithDots(trimmedText(row.emisor), trimmedText(row.numero)) || MISSING}
      facts={state !== 'simulado' && state !== 'enviado' && trimmedText(row.detalle)}
    >
      {state && <Pill tone={tone}>{labelKey ? t(labelKey) : state}</Pill>}
    </CardRow>
  )
}

export function DocumentsSentCard({ r }: { r: ToolResult }) {
  const t = useTexts(chatTexts)
  const [previewOpen, setPreviewOpen] = useState(false)
  const rows = recordsOf(r.detalle)
  const title = trimmedText(r.destino) || MISSING
  const [labelKey, tone] = overallStateLabel(r, rows) ?? []
  const counts = Object.entries(r.simulado ? SIMULATION_COUNTS : SENDING_COUNTS)
  const summary = useOutcomeSummary(counts.map(([field, key]) => [r[field], key]))
  const preview = rows.map(({ vista_previa }) => vista_previa).find(isRecord)
  const previewName = t('chat.ver_mandaria')
  return (
    <CardFrame
      icon={PaperAirplaneIcon}
      title={title}
      description={summary}
      aside={labelKey && <Pill tone={tone}>{t(labelKey)}</Pill>}
    >
      {trimmedText(r.aviso) && <p className="rounded-control bg-soft px-3 py-2.5 text-note">{trimmedText(r.aviso)}</p>}
      {rows.length > 0 && (
        <ScrollBox label={title} className="-mx-4 max-h-64 px-4 -outline-offset-2">
          <CardRows>
            {rows.map((row, index) => (
              <SentDocumentRow key={index} row={row} />
            ))}
          </CardRows>
        </ScrollBox>
      )}
      {preview && (
        <FoldButton open={previewOpen} onChange={setPreviewOpen} className="-my-1.5 -ml-3 self-start">
          {t(previewOpen ? 'chat.ocultar' : 'chat.ver_envio')} {previewName}
        </FoldButton>
      )}
      {preview && previewOpen && <SendPreview data={preview} label={previewName} />}
    </CardFrame>
  )
}
