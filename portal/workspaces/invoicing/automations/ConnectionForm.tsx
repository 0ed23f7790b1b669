import { type RefObject, useEffect, useImperativeHandle, useRef } from 'react'
import type { ConnectionTerms } from '#core/api/invoicing/connectionRecords.ts'
import type { InvoicingSetup, Issuer } from '#core/api/invoicing/setupRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import type { ConfirmLeaving } from '#kit/fields/useLeaveCheck.ts'
import { voucherTypeWithoutCustomer } from '../invoice/vouchers.ts'
import { ButtonRow, Form } from '../parts/Form.tsx'
import { Hint } from '../parts/Hint.tsx'
import { renderRecordOptions } from '../parts/renderRecordOptions.tsx'
import { WorkspaceCard } from '../parts/WorkspaceCard.tsx'

export const defaultTermsForIssuer = ({ id, taxCondition }: Issuer) => ({
  issuerId: id,
  voucherType: voucherTypeWithoutCustomer(taxCondition),
})

type Props = {
  initial: ConnectionTerms
  setup: InvoicingSetup
  disabled: boolean
  leaveFormRef: RefObject<ConfirmLeaving | null>
  onSave: (typed: Partial<ConnectionTerms>) => unknown
  onCancel: () => void
}

export function ConnectionForm({ initial, setup, disabled, leaveFormRef, onSave, onCancel }: Props) {
  const { values, typed, change, leave } = useDraft(initial, { name: `sistema:${initial.id ?? ''}` })
  const { id, name, issuerId, voucherType, active, autoEmit } = values
  const title = id ? 'Configurar conexión' : 'Nuevo sistema conectado'
  // If another tab has switched the company, the chosen issuer is no longer available.
  const isIssuerAvailable = setup.issuers.some((issuer) => issuer.id === issuerId)
  const mayIssue = setup.canEmit && setup.issuers.some(({ id, enabled }) => id === issuerId && enabled === true)
  // Saving an active system with automatic issuing authorizes it again, which needs the permission to issue invoices.
  const lacksPermission = active && autoEmit && !setup.canEmit

  useImperativeHandle(leaveFormRef, () => leave.ask)
  const nameField = useRef<HTMLInputElement>(null)
  useEffect(() => nameField.current?.focus(), [])

  function chooseIssuer(chosenId: string) {
    const issuer = setup.issuers.find(({ id }) => id === chosenId)
    if (issuer) change({ ...defaultTermsForIssuer(issuer), autoEmit: autoEmit && issuer.enabled === true })
  }

  return (
    <WorkspaceCard title={title}>
      <Form label={title} onSubmit={() => onSave(typed)}>
        <div className="grid @xl:grid-cols-2 grid-cols-1 gap-x-4 gap-y-3">
          <Field label="Nombre de tu sistema" required>
            <TextInput
              ref={nameField}
              maxLength={120}
              placeholder="Mi tienda"
              value={name}
              onChange={(text) => change({ name: text })}
            />
          </Field>
          <Field label="Empresa que factura" required>
            <Select
              value={isIssuerAvailable ? issuerId : ''}
              placeholder="Elegí una empresa"
              onChange={({ target }) => chooseIssuer(target.value)}
            >
              {renderRecordOptions(setup.issuers)}
            </Select>
          </Field>
          <Field label="Comprobante">
            <Select value={voucherType} onChange={({ target }) => change({ voucherType: Number(target.value) })}>
              {renderOptions(
                setup.types.filter(({ kind }) => kind === 'invoice').map((type) => [type.code, type.name]),
              )}
            </Select>
          </Field>
          <Field label="Al recibir una venta">
            <Select
              value={autoEmit ? 'emit' : 'draft'}
              onChange={({ target }) => change({ autoEmit: target.value === 'emit' })}
            >
              <option value="draft">Preparar un borrador</option>
              <option value="emit" disabled={!mayIssue}>
                Emitir automáticamente
              </option>
            </Select>
          </Field>
        </div>
        <Checkbox
          label="Recibir documentos de este sistema"
          checked={active}
          onChange={(ticked) => change({ active: ticked })}
        />
        <ButtonRow>
          <Button type="submit" variant="dark" disabled={disabled || lacksPermission}>
            Guardar conexión
          </Button>
          <Button variant="ghost" onClick={() => leave.ask(onCancel)}>
            Cancelar
          </Button>
          {lacksPermission && (
            <Hint>No tenés permiso para emitir facturas: solo podés pausarla o hacer que prepare borradores.</Hint>
          )}
        </ButtonRow>
      </Form>
    </WorkspaceCard>
  )
}
