/*
 * Bundles the write state, the open account form and the toggle and delete actions of one company,
 * so that the components that receive it share them.
 */
import { useState } from 'react'
import { ledgerApi } from '#core/api/ledgerApi.ts'
import type { LedgerAccount } from '#core/api/ledgerRecords.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { useBookWrites } from '../queries.ts'

/**
 * What the account form is for: an existing account (`cuenta`), a new sub-account of `padre`, or a new top-level
 * account.
 */
export type AccountEdit = { cuenta?: LedgerAccount; padre?: LedgerAccount }

export const canHaveSubaccounts = ({ activa, imputable }: LedgerAccount) => activa && !imputable
export const activationButtonLabel = ({ activa }: LedgerAccount) => (activa ? 'Desactivar' : 'Activar')

export function useAccountActions(sociedad: string) {
  const writes = useBookWrites(sociedad)
  const [editing, edit] = useState<AccountEdit>()
  return {
    writes,
    editing,
    edit,
    // Sends only the id and the reversed flag, so the other fields of a possibly outdated row are
    // not written back.
    toggle: ({ id, activa }: LedgerAccount) =>
      writes.run('toggle', () => ledgerApi.guardarCuenta(sociedad, { id, activa: !activa })),
    // Nothing is sent unless the user confirms.
    async remove({ id, codigo, nombre }: LedgerAccount) {
      const dialog = { message: `¿Borrar la cuenta ${codigo} ${nombre}?`, confirm: 'Borrar', danger: true }
      if (await confirmDialog(dialog)) await writes.run('remove', () => ledgerApi.borrarCuenta(sociedad, id))
    },
  }
}

export type AccountActions = ReturnType<typeof useAccountActions>
