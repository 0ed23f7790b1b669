import { useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { InvoiceDesign, InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { PdfPreview } from '#kit/pdf/PdfPreview.tsx'
import { PlainList, PlainListItem } from '../../shared/page/PlainList.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { CardActionOutcome } from '../parts/ActionOutcome.tsx'
import { type PageActionProps, useCardAction } from '../parts/useCardAction.ts'

const APPROVAL_DIALOG = {
  title: 'Usar este formato de factura',
  message:
    'Confirmamos el formato que acabás de revisar para las próximas facturas. Los comprobantes emitidos conservan su diseño anterior.',
  confirm: 'Confirmar formato',
}

type Props = PageActionProps & { setup: InvoicingSetup }

function FormatReview({ format, setup, ...page }: Props & { format: InvoiceDesign }) {
  const action = useCardAction(page)
  const { id = '', name, revision, approved } = format

  async function approve() {
    if (!(await confirmDialog(APPROVAL_DIALOG))) return
    await action.run(() => invoicingApi.approveDesign(id, revision))
  }

  return (
    <li className="grid grid-cols-1 gap-3 py-3">
      {/* The key reloads the preview when a new revision arrives under the same URL. The user must see a revision
          before approving it. */}
      <PdfPreview key={revision} src={invoicingApi.designPreview(id)} title={`Vista previa de ${name}`} fullHeight />
      <CardActionOutcome {...action} />
      {!approved && setup.canEdit && (
        <Button variant="dark" disabled={action.busy} onClick={approve} className="justify-self-start">
          Usar este formato
        </Button>
      )}
    </li>
  )
}

export function PreparedInvoiceFormats({ setup, run, busy }: Props) {
  const [openId, setOpenId] = useState<string>()
  const formats = setup.designs.filter(({ layout, hasTemplate }) => layout || hasTemplate)
  if (!formats.length) return null
  return (
    <TitledCard
      title="Formatos preparados para tu empresa"
      description="Revisá cómo queda la factura antes de usar el formato. Conservamos el diseño de cada comprobante emitido."
    >
      <PlainList>
        {formats.flatMap((format) => {
          const { id, name, issuerId, approved } = format
          const isOpen = id === openId
          const issuer = setup.issuers.find((candidate) => candidate.id === issuerId)
          const toggle = setup.canExport && (
            <ActionButton aria-expanded={isOpen} disabled={busy} onClick={() => setOpenId(isOpen ? undefined : id)}>
              {isOpen ? 'Cerrar vista previa' : 'Revisar factura'}
            </ActionButton>
          )
          const stateText = approved ? 'Listo para usar' : 'Pendiente de tu revisión'
          return [
            <PlainListItem key={id} detail={joinWithDots(issuer?.name, stateText)} end={toggle}>
              {name}
            </PlainListItem>,
            isOpen && <FormatReview key={`${id} review`} format={format} setup={setup} run={run} busy={busy} />,
          ]
        })}
      </PlainList>
    </TitledCard>
  )
}
