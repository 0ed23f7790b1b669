import { joinWithDots } from '#base/text.ts'
import type { InboxDocument } from '#core/api/documentRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import { DetailDrawer, DetailField, DetailFieldGrid, DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import { formatMoney } from '#locale/formatNumbers.ts'
import { documentTexts } from '#locale/texts/documents.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneRow, PaneRows } from '../parts/PaneRows.tsx'
import { formatDocumentDate, sendingStatus, ValidityPill } from './documentLabels.tsx'

export function DocumentDrawer({ document, onClose }: { document: InboxDocument; onClose: () => void }) {
  const t = useTexts(documentTexts)
  const { emisor, numero, cliente, valido, errores, envios } = document
  const [date, total] = [formatDocumentDate(document), formatMoney(document.total)]
  return (
    <DetailDrawer
      open
      onOpenChange={onClose}
      title={emisor}
      subtitle={joinWithDots(numero, date)}
      badge={<ValidityPill valido={valido} />}
      amount={total}
    >
      <DetailSection title="Datos del documento leído">
        <DetailFieldGrid>
          <DetailField label={t('doc.th_emisor')} value={emisor} />
          <DetailField label={t('doc.th_num')} value={numero} copyValue={numero} mono />
          <DetailField label={t('doc.th_cliente')} value={cliente || null} />
          <DetailField label={t('doc.th_fecha')} value={date} mono />
          <DetailField label={t('doc.th_total')} value={total} mono />
        </DetailFieldGrid>
      </DetailSection>
      {!valido && errores?.length > 0 && (
        <DetailSection title="Observaciones para revisar">
          <Warning points={errores} />
        </DetailSection>
      )}
      <DetailSection title="Envíos a destinos">
        <PaneRows>
          {envios?.map((sending) => {
            const { tone, label } = sendingStatus(sending)
            return (
              <PaneRow key={sending.destino} title={sending.destino}>
                <Pill tone={tone}>{t(label)}</Pill>
              </PaneRow>
            )
          })}
        </PaneRows>
        {!envios?.length && <p className="text-muted">Todavía no se envió a ningún destino.</p>}
      </DetailSection>
    </DetailDrawer>
  )
}
