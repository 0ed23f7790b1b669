/*
 * Lets the user choose an issuer for an account's paid orders and whether drafts are prepared or
 * invoices issued without review. The card loads the policy, and the form edits a draft of it.
 * Saving first merges that draft with the newest stored policy, then asks for confirmation if
 * anything will be prepared, and only then writes. The order matters, because the dialog must
 * describe the values that are really sent.
 */
import { useQuery } from '@tanstack/react-query'
import { addFullStop } from '#base/text.ts'
import type { InvoicingSetup, Issuer } from '#core/api/invoicing/setupRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { FetchError } from '../parts/FetchError.tsx'
import { ButtonRow, Form } from '../parts/Form.tsx'
import { Hint } from '../parts/Hint.tsx'
import { renderRecordOptions } from '../parts/renderRecordOptions.tsx'
import { WorkspaceCard } from '../parts/WorkspaceCard.tsx'
import { commerceApi } from './commerceApi.ts'
import type { MarketplacePolicy } from './records.ts'
import { useCommerceAction } from './useCommerceAction.ts'

const TITLE = 'Comprobantes de esta cuenta'

/**
 * The suffix keeps a test issuer distinguishable from a real one in the list, even if both have
 * the same name.
 */
const toIssuerOption = ({ id, name, mode }: Issuer) => ({
  id,
  name: mode === 'homologation' ? `${name} · Prueba` : name,
})

/**
 * The text depends on the merged values, not on what changed. A missing issuer gives an empty
 * name, and any mode other than homologation is announced as real invoices.
 */
function orderInvoicingDialog(autoEmit: boolean, { name = '', mode }: Partial<Issuer> = {}) {
  if (!autoEmit) {
    return {
      title: 'Preparar comprobantes',
      message: `${addFullStop(`Vamos a preparar borradores de los pedidos pagados desde ${name}`)} Revisás cada comprobante antes de emitirlo.`,
      confirm: 'Preparar borradores',
    }
  }
  const vouchers = mode === 'homologation' ? 'comprobantes de prueba' : 'comprobantes reales'
  return {
    title: 'Autorizar emisión automática',
    message: `Vamos a emitir ${vouchers} de los pedidos nuevos, posteriores a esta autorización, desde ${name}, solo cuando los datos fiscales, el IVA y los importes estén completos y coincidan con el pedido. Los cambios y cancelaciones quedan para revisión.`,
    confirm: 'Autorizar emisión automática',
  }
}

/**
 * Turns a stored policy into values the fields can hold: a missing issuer becomes the empty
 * choice, and missing flags become false. A policy with `prepare: false` and `autoEmit: true`
 * gives `autoEmit: false`, so the form never starts with the second box ticked alone.
 */
const toFormValues = ({ issuerId, prepare, autoEmit }: MarketplacePolicy) => ({
  issuerId: issuerId ?? '',
  prepare: Boolean(prepare),
  autoEmit: Boolean(prepare && autoEmit),
})

type Props = { accountId: string; setup: InvoicingSetup }

/**
 * Expects a loaded policy, since the draft takes its starting values from it.
 */
function OrderInvoicingForm({ accountId, setup, policy }: Props & { policy: MarketplacePolicy }) {
  const action = useCommerceAction()
  const draft = useDraft(toFormValues(policy))
  const { issuerId, prepare, autoEmit } = draft.values
  // Needed for any change at all. Without it the fields are disabled and the save button is left
  // out.
  const mayChange = setup.canConnect && setup.canEdit
  // Needed only to switch automatic issuing on or to save with it on. Switching it off requires
  // just `mayChange`.
  const mayAuthorize = setup.canEmit && setup.canSchedule
  // Saving with automatic issuing switched on authorizes it again, which needs a permission.
  const lacksPermission = autoEmit && !mayAuthorize

  // Resolves to true after a completed save and to false if the user declines the dialog. The form
  // uses this to show the success notice only in the first case.
  async function save() {
    // Merge first, so that the confirmation dialog shows exactly what will be saved, including changes by colleagues.
    const newest = await draft.mergeWithNewest(async () => toFormValues(await commerceApi.policy(accountId)))
    // Looks up the merged issuer id, which can differ from the one on screen before the merge if a
    // colleague has changed it.
    const issuer = setup.issuers.find(({ id }) => id === newest.issuerId)
    if (newest.prepare && !(await confirmDialog(orderInvoicingDialog(newest.autoEmit, issuer)))) return false
    // `confirmed` can simply repeat `prepare`, because this point is reached with `prepare` on
    // only after the dialog was accepted. The empty choice is turned back into null, as the policy
    // type expects.
    await commerceApi.savePolicy(accountId, {
      ...newest,
      issuerId: newest.issuerId || null,
      confirmed: newest.prepare,
    })
    return true
  }

  // Without `mayAuthorize`, the automatic checkbox works in one direction: it is enabled while
  // ticked, and unticking it makes `mayAuthorize || autoEmit` false, which locks it. Unticking the
  // first checkbox clears the second as well, so the two cannot contradict each other.
  return (
    <Form
      label={TITLE}
      onSubmit={() => action.run(save, { notice: (sent) => (sent ? 'Guardamos tus preferencias.' : undefined) })}
    >
      <div className="grid @2xl:grid-cols-[18rem_1fr] grid-cols-1 items-end gap-x-6 gap-y-3">
        <Field label="Emisor de tus pedidos">
          <Select disabled={!mayChange} {...draft.choice('issuerId')}>
            {renderRecordOptions(setup.issuers.map(toIssuerOption), 'Elegí tu emisor')}
          </Select>
        </Field>
        <div className="grid gap-2">
          <Checkbox
            label="Preparar borradores de pedidos pagados"
            disabled={!mayChange}
            checked={prepare}
            onChange={(ticked) => draft.change({ prepare: ticked, autoEmit: ticked && autoEmit })}
          />
          <Checkbox
            label="Emitir automáticamente los pedidos completos"
            disabled={!mayChange || !prepare || !(mayAuthorize || autoEmit)}
            checked={autoEmit}
            onChange={(ticked) => draft.change({ autoEmit: ticked })}
          />
        </div>
      </div>
      <Hint>
        Vinculá cada producto del pedido con uno de tu catálogo para usar su IVA. El precio sale del pedido. Los pedidos
        anteriores a tu autorización quedan como borradores para revisar. Si falta un dato o el total no coincide, el
        comprobante queda para revisión.
      </Hint>
      {mayChange && (
        <ButtonRow>
          <Button type="submit" variant="dark" disabled={action.busy || (prepare && !issuerId) || lacksPermission}>
            Guardar preferencias
          </Button>
          {lacksPermission && (
            <Hint>No tenés permiso para autorizar la emisión automática: solo podés desactivarla.</Hint>
          )}
        </ButtonRow>
      )}
      <ActionLine {...action} />
    </Form>
  )
}

/** The settings for preparing or issuing invoices automatically for the paid orders of a marketplace account. */
export function OrderInvoicingCard({ accountId, setup }: Props) {
  // The account id is part of the key, so each account has its own cached policy.
  const policy = useQuery({ queryKey: ['commerce', 'policy', accountId], queryFn: () => commerceApi.policy(accountId) })
  return (
    <WorkspaceCard title={TITLE}>
      {policy.isPending && <Hint role="status">Cargando preferencias…</Hint>}
      {policy.data && <OrderInvoicingForm accountId={accountId} setup={setup} policy={policy.data} />}
      <FetchError query={policy} />
    </WorkspaceCard>
  )
}
