import { useRef, useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { InvoiceDesign, InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { PdfPreview } from '#kit/pdf/PdfPreview.tsx'
import { useShownDetails } from '#messages/approvals/useShownDetails.ts'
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

type UseButtonProps = {
  /** Whether the assistant or a colleague has changed the format since the user opened its preview. */
  isChanged: boolean
  findPreview: () => Element | null | undefined
  disabled: boolean
  onClick: () => void
}

/**
 * Approves a changed format only if the top of its new preview has been on the screen. Otherwise, the first click just
 * shows it. The user may have read the previous revision down to this button, and the new one could ask customers to pay
 * a stranger.
 */
function UseFormatButton({ isChanged, findPreview, disabled, onClick }: UseButtonProps) {
  const { wereShown, show } = useShownDetails(findPreview)
  return (
    <Button
      variant="dark"
      disabled={disabled}
      onClick={() => (isChanged && !wereShown() ? show() : onClick())}
      className="justify-self-start"
    >
      Usar este formato
    </Button>
  )
}

function FormatReview({ format, setup, ...page }: Props & { format: InvoiceDesign }) {
  const action = useCardAction(page)
  const { id = '', name, revision, approved } = format
  const [openedRevision] = useState(revision)
  const review = useRef<HTMLLIElement>(null)

  async function approve() {
    if (!(await confirmDialog(APPROVAL_DIALOG))) return
    await action.run(() => invoicingApi.approveDesign(id, revision))
  }

  return (
    <li ref={review} className="grid grid-cols-1 gap-3 py-3">
      {/* The key reloads the preview when a new revision arrives under the same URL. The user must see a revision
          before approving it. */}
      <PdfPreview key={revision} src={invoicingApi.designPreview(id)} title={`Vista previa de ${name}`} fullHeight />
      <CardActionOutcome {...action} />
      {!approved && setup.canEdit && (
        <UseFormatButton
          key={`${revision} button`}
          isChanged={revision !== openedRevision}
          findPreview={() => review.current?.querySelector('canvas') ?? review.current}
          disabled={action.busy}
          onClick={approve}
        />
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
