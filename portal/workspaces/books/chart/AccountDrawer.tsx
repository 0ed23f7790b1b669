/*
 * Shows one account in a side drawer, with its accounting data and, for users who may edit, the
 * buttons that change it. The parent owns the account and the shared `actions`, and the drawer
 * keeps no state of its own. Toggling writes from here and shows the result in the drawer, while
 * editing and adding a sub-account close the drawer and hand over to the form that the parent
 * renders.
 */
import type { LedgerAccount } from '#core/api/ledgerRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { DetailDrawer, DetailField, DetailFieldGrid, DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import { WriteResultAlert } from '../../shared/page/PageAlerts.tsx'
import { accountTypeLabels, normalBalanceLabel } from '../booksLabels.ts'
import {
  type AccountActions,
  type AccountEdit,
  activationButtonLabel,
  canHaveSubaccounts,
} from './useAccountActions.ts'

const yesOrNoLabel = (yes: boolean) => (yes ? 'Sí' : 'No')

type Props = { account: LedgerAccount; actions?: AccountActions; onClose: () => void }

/**
 * Without `actions` the drawer is read-only: both the footer and the write result are left out.
 */
export function AccountDrawer({ account, actions, onClose }: Props) {
  const { codigo, imputable, activa, codigoExterno } = account
  const type = accountTypeLabels[account.tipo]

  // Closes the drawer first, so that it does not stay open together with the form. The edit
  // request survives this, because it is stored in the parent's `actions` and not in the drawer.
  function openEditor(edit: AccountEdit) {
    onClose()
    actions?.edit(edit)
  }

  // Empty optional texts are passed as null, so that `DetailField` receives one single form of "no
  // value". The sub-account button appears only for an active grouping account.
  return (
    <DetailDrawer
      open
      onOpenChange={onClose}
      title={account.nombre}
      subtitle={
        <span className="tabular-nums">
          {codigo} · {type}
        </span>
      }
      badge={
        <>
          <Pill tone={activa ? 'ok' : 'warn'}>{activa ? 'Activa' : 'Desactivada'}</Pill>
          {!imputable && <Pill>Agrupa</Pill>}
        </>
      }
      outcome={actions && <WriteResultAlert writes={actions.writes} />}
      footer={
        actions && (
          <>
            <WriteButton
              writes={actions.writes}
              name="toggle"
              className="mr-auto"
              onClick={() => actions.toggle(account)}
            >
              {activationButtonLabel(account)}
            </WriteButton>
            {canHaveSubaccounts(account) && (
              <Button onClick={() => openEditor({ padre: account })}>Nueva subcuenta</Button>
            )}
            <Button variant="dark" onClick={() => openEditor({ cuenta: account })}>
              Editar cuenta
            </Button>
          </>
        )
      }
    >
      <DetailSection title="Datos contables">
        <DetailFieldGrid>
          <DetailField mono label="Código" value={codigo} copyValue={codigo} />
          <DetailField label="Tipo" value={type} />
          <DetailField label="Saldo normal" value={normalBalanceLabel(account)} />
          <DetailField label="Uso" value={imputable ? 'Imputable (recibe movimientos)' : 'Rubro agrupador'} />
          <DetailField label="Partida monetaria" value={yesOrNoLabel(account.monetaria)} />
          <DetailField label="Tiene movimientos" value={yesOrNoLabel(account.conMovimientos)} />
          <DetailField label="Rubro estado contable" value={account.rubroEeff || null} />
          <DetailField mono label="Código ERP externo" value={codigoExterno || null} copyValue={codigoExterno} />
        </DetailFieldGrid>
      </DetailSection>
    </DetailDrawer>
  )
}
