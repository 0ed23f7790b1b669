import { useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { useElementWidth } from '#base/useElementSize.ts'
import type { Id } from '#core/api/commonRecords.ts'
import type { InboxDocument } from '#core/api/documentRecords.ts'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { formatMoney, MISSING } from '#locale/formatNumbers.ts'
import { documentTexts } from '#locale/texts/documents.ts'
import { type Translator, useTexts } from '#locale/translate.ts'
import { PaneCard } from '../parts/PaneCard.tsx'
import { EmptyListNote } from '../parts/smallStates.tsx'
import { DocumentDrawer } from './DocumentDrawer.tsx'
import { formatDocumentDate, sendingStatus, ValidityPill } from './documentLabels.tsx'

function SendingResults({ envios }: Pick<InboxDocument, 'envios'>) {
  const t = useTexts(documentTexts)
  if (!envios?.length) return MISSING
  return envios.map((sending) => {
    const { tone, label } = sendingStatus(sending)
    return (
      <p key={sending.destino} className={`text-note ${tone === 'bad' ? 'text-bad' : 'text-muted'}`}>
        {sending.destino}: <span className="whitespace-nowrap">{t(label)}</span>
      </p>
    )
  })
}

const createDocumentColumns = (t: Translator<typeof documentTexts>): Columns<InboxDocument> => [
  { key: 'emisor', header: t('doc.th_emisor'), render: ({ emisor }) => <b className="font-semibold">{emisor}</b> },
  { key: 'numero', header: t('doc.th_num'), render: ({ numero }) => <span className="figures">{numero}</span> },
  { key: 'cliente', header: t('doc.th_cliente'), truncate: 220, render: ({ cliente }) => cliente || MISSING },
  { key: 'fecha', header: t('doc.th_fecha'), tabular: true, render: formatDocumentDate },
  { key: 'total', header: t('doc.th_total'), align: 'right', render: ({ total }) => formatMoney(total) },
  { key: 'control', header: t('doc.th_control'), render: ({ valido }) => <ValidityPill valido={valido} /> },
  { key: 'envio', header: t('doc.th_envio'), render: ({ envios }) => <SendingResults envios={envios} /> },
]

/** Returns fewer columns for phones, where the total and the result of the check would otherwise be out of view. */
const createPhoneColumns = (t: Translator<typeof documentTexts>): Columns<InboxDocument> => [
  {
    key: 'emisor',
    header: t('doc.th_emisor'),
    render: (document) => (
      <div className="wrap-anywhere">
        <b className="font-semibold">{document.emisor}</b>
        <p className="figures text-muted text-note">{joinWithDots(document.numero, formatDocumentDate(document))}</p>
        {document.envios?.length > 0 && <SendingResults envios={document.envios} />}
      </div>
    ),
  },
  {
    key: 'total',
    header: t('doc.th_total'),
    align: 'right',
    render: ({ total, valido }) => (
      <div className="grid justify-items-end gap-1">
        <span>{formatMoney(total)}</span>
        <ValidityPill valido={valido} />
      </div>
    ),
  },
]

const MIN_WIDTH_FOR_ALL_COLUMNS = 560

export function DocumentsCard({ documents }: { documents: InboxDocument[] }) {
  const t = useTexts(documentTexts)
  const [openId, setOpenId] = useState<Id>()
  const open = documents.find(({ id }) => id === openId)
  const [tableRef, width] = useElementWidth()
  return (
    <PaneCard title={t('doc.read')} description={t('doc.read_hint')} className="col-span-full">
      {documents.length ? (
        <div ref={tableRef}>
          <DataTable
            label={t('doc.read')}
            columns={width < MIN_WIDTH_FOR_ALL_COLUMNS ? createPhoneColumns(t) : createDocumentColumns(t)}
            rows={documents}
            rowKey={({ id }) => id}
            onRowClick={({ id }) => setOpenId(id)}
            className="-mx-3 -my-2 @max-5xl:[&_:is(td,th)]:px-2 @max-5xl:-mx-2"
          />
        </div>
      ) : (
        <EmptyListNote>{t('doc.no_docs')}</EmptyListNote>
      )}
      {open && <DocumentDrawer document={open} onClose={() => setOpenId(undefined)} />}
    </PaneCard>
  )
}
