import { useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { asNumber } from '#base/values.ts'
import { CheckCircleIcon, DocumentTextIcon, NoticeIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { cardTexts } from '#locale/texts/cards.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { useTexts } from '#locale/translate.ts'
import { CardFrame } from '../cards/parts/CardFrame.tsx'
import { CardRow, CardRows } from '../cards/parts/CardRows.tsx'
import { ScrollBox } from '../cards/parts/CardTable.tsx'
import { formatAmount, nonBlankTexts, recordsOf, trimmedText } from '../cards/parts/cardValues.ts'
import { FoldButton } from '../cards/parts/ExpandableRows.tsx'
import type { ToolResult } from '../results/toolResult.ts'
import { useOutcomeSummary } from './outcomeSummary.ts'

const MAX_INITIALLY_OPEN = 6

function DocumentRow({ row }: { row: Record<string, unknown> }) {
  const t = useTexts(cardTexts)
  const valid = row.valido === true
  return (
    <CardRow
      lead={
        <span role="img" aria-label={t(valid ? 'card.validated' : 'card.needs_review')} className="mt-0.5">
          {valid ? <CheckCircleIcon className="text-ok" /> : <NoticeIcon className="text-warn" />}
        </span>
      }
      title={joinWithDots(trimmedText(row.emisor) || trimmedText(row.archivo), trimmedText(row.numero)) || MISSING}
      facts={formatDate(trimmedText(row.fecha) || null)}
      problems={nonBlankTexts([trimmedText(row.error) || joinWithDots(...nonBlankTexts(row.errores))])}
      figure={formatAmount(row.total, row.moneda)}
    />
  )
}

export function DocumentsReadCard({ r }: { r: ToolResult }) {
  const t = useTexts(chatTexts)
  const documents = recordsOf(r.documentos)
  const [open, setOpen] = useState(documents.length <= MAX_INITIALLY_OPEN)
  const read = asNumber(r.leidos) ?? documents.length
  const title = `${read} ${t(read === 1 ? 'chat.doc_leido' : 'chat.docs_leidos')}`
  const counts = useOutcomeSummary([
    [asNumber(r.validos) ?? documents.filter(({ valido }) => valido === true).length, 'chat.cierran'],
    [r.con_errores, 'chat.con_diferencias'],
    [r.sin_leer, 'chat.sin_leer'],
  ])
  // The button covers the whole header.
  const toggle = documents.length > 0 && (
    <FoldButton
      open={open}
      onChange={setOpen}
      className="static px-2 text-muted before:absolute before:inset-0 after:hidden"
    >
      <span className="sr-only">{title}</span>
    </FoldButton>
  )
  return (
    <CardFrame icon={DocumentTextIcon} title={title} description={counts} aside={toggle}>
      {open && toggle && (
        <ScrollBox label={title} className="-m-4 max-h-80 rounded-b-card p-4 -outline-offset-2">
          <CardRows>
            {documents.map((row, index) => (
              <DocumentRow key={index} row={row} />
            ))}
          </CardRows>
        </ScrollBox>
      )}
    </CardFrame>
  )
}
