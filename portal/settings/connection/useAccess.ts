import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { connectionTexts } from '#locale/texts/connections.ts'
import { useTexts } from '#locale/translate.ts'
import { CONNECTION_KEYS } from '#messages/credentials/CredentialForm.tsx'
import type { FormValues } from '#messages/credentials/credentialRules.ts'
import { accountsQuery } from '../connections/queries.ts'

const MAIN_ACCOUNT = 'principal'
export const NEW_ACCOUNT = 'nueva'

/** An empty box is not sent, so the server keeps what it has. */
export const withoutEmpty = (values: FormValues) =>
  Object.fromEntries(Object.entries(values).filter(([, text]) => text))

/** A platform's saved accounts, what is typed for one of them, and saving or removing it. */
export function useAccess(platform: string) {
  const t = useTexts(connectionTexts)
  const accounts = useQuery(accountsQuery(platform))
  const action = useAction()
  const [selected, setSelected] = useState(MAIN_ACCOUNT)
  const [name, setName] = useState('')
  const [values, setValues] = useState<FormValues>({})
  const list = accounts.data ?? []
  const account = list.find(({ cuenta }) => cuenta === selected)
  const adding = selected === NEW_ACCOUNT || (!list.length && selected !== MAIN_ACCOUNT)
  // Removed in another tab, or by a removal whose answer broke. No other account is selected in its place: a second
  // try would then change or remove that one.
  const settled = accounts.isSuccess && !accounts.isFetching
  const gone = settled && !adding && !account && selected !== MAIN_ACCOUNT

  function startWith(key: string) {
    setSelected(key)
    setName('')
    setValues({})
  }

  function select(key: string) {
    if (action.busy) return
    startWith(key)
    action.dismiss()
  }

  function save() {
    // It may be there from a first save whose answer was lost, and its data would come in twice.
    if (adding && list.some(({ nombre }) => nombre === name.trim())) return action.fail(t('conn.name_taken'))
    const cuenta = adding ? NEW_ACCOUNT : list.length ? selected : undefined
    const send = async () => {
      const reply = await apiClient.saveConnection(platform, withoutEmpty(values), { cuenta, nombre: name })
      startWith(reply.cuenta ?? MAIN_ACCOUNT)
    }
    return action.run(send, { name: 'save', notice: t('conn.saved'), refresh: CONNECTION_KEYS })
  }

  async function remove() {
    if (action.busy) return
    const message = `${t('conn.remove')} ${account?.nombre ?? t('conn.this_account')}? ${t('conn.kept')}`
    if (!(await confirmDialog({ message, confirm: t('conn.remove'), danger: true }))) return
    const send = async () => {
      await apiClient.deleteConnection(platform, selected === MAIN_ACCOUNT ? undefined : selected, list.length)
      startWith(MAIN_ACCOUNT)
    }
    await action.run(send, { refresh: CONNECTION_KEYS })
  }

  return { accounts, account, selected, adding, gone, select, name, setName, values, setValues, action, save, remove }
}
