import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import { assertUnchanged } from '#core/api/concurrentChanges.ts'
import type { ConnectionAccount } from '#core/api/platformRecords.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { connectionTexts } from '#locale/texts/connections.ts'
import { useTexts } from '#locale/translate.ts'
import { CONNECTION_QUERY_KEYS } from '#messages/credentials/CredentialForm.tsx'
import type { CredentialValues } from '#messages/credentials/credentialRules.ts'
import { accountsQuery } from '../connections/queries.ts'

const MAIN_ACCOUNT = 'principal'
export const NEW_ACCOUNT = 'nueva'

/** Removes empty values, so that the server keeps what it has stored. */
export const removeEmptyValues = (values: CredentialValues) =>
  Object.fromEntries(Object.entries(values).filter(([, text]) => text))

/** Manages a platform's saved accounts: the selected one, its typed values, and saving or removing it. */
export function usePlatformAccounts(platform: string) {
  const t = useTexts(connectionTexts)
  const accounts = useQuery(accountsQuery(platform))
  const action = useAction()
  const [chosen, setChosen] = useState(MAIN_ACCOUNT)
  // The name that the account had when it was selected, or an empty text if there was no account. The key alone is not
  // reliable: if the main account is removed, the next account gets its key.
  const [selectedName, setSelectedName] = useState<string>()
  const [name, setName] = useState('')
  const [values, setValues] = useState<CredentialValues>({})
  const list = accounts.data ?? []
  // If the main account was removed, the other accounts may have kept their keys. Select the first of them, so that a
  // typed password is not saved as a new main account.
  const hasMain = list.some(({ cuenta }) => cuenta === MAIN_ACCOUNT)
  const selected = chosen === MAIN_ACCOUNT && !hasMain ? (list[0]?.cuenta ?? chosen) : chosen
  const findSelectedName = (rows: ConnectionAccount[]) => rows.find(({ cuenta }) => cuenta === selected)?.nombre ?? ''
  if (selectedName === undefined && accounts.isSuccess && !action.busy) setSelectedName(findSelectedName(list))
  const isSameAccount = selectedName === undefined || selectedName === findSelectedName(list)
  const account = isSameAccount ? list.find(({ cuenta }) => cuenta === selected) : undefined
  const adding = selected === NEW_ACCOUNT || (!list.length && selected !== MAIN_ACCOUNT)
  // The selected account was removed or renamed, by a colleague or by a request whose response was lost. Do not select
  // another account, because the user's next click would change or remove it.
  const missing = accounts.isSuccess && !accounts.isFetching && !isSameAccount && list.length > 0

  function selectAndClear(key: string) {
    setChosen(key)
    setSelectedName(undefined)
    setName('')
    setValues({})
  }

  function select(key: string) {
    if (action.busy) return
    selectAndClear(key)
    action.dismiss()
  }

  /** Fetches the accounts. Throws if the selected account has changed since it was shown. */
  async function fetchUnchangedAccounts() {
    const now = await apiClient.accounts(platform)
    assertUnchanged(findSelectedName(now), account?.nombre ?? '')
    return now
  }

  function save() {
    // An earlier save may have added the account although its response was lost. Adding it again would import all data
    // twice.
    if (adding && list.some(({ nombre }) => nombre === name.trim())) return action.showError(t('conn.name_taken'))
    const cuenta = adding ? NEW_ACCOUNT : list.length ? selected : undefined
    const send = async () => {
      await fetchUnchangedAccounts()
      const response = await apiClient.saveConnection(platform, removeEmptyValues(values), { cuenta, nombre: name })
      selectAndClear(response.cuenta ?? MAIN_ACCOUNT)
    }
    return action.run(send, { name: 'save', notice: t('conn.saved'), refresh: CONNECTION_QUERY_KEYS })
  }

  async function remove() {
    if (action.busy) return
    const message = `${t('conn.remove')} ${account?.nombre ?? t('conn.this_account')}? ${t('conn.kept')}`
    if (!(await confirmDialog({ message, confirm: t('conn.remove'), danger: true }))) return
    const send = async () => {
      const { length } = await fetchUnchangedAccounts()
      await apiClient.deleteConnection(platform, selected === MAIN_ACCOUNT ? undefined : selected, length)
      selectAndClear(MAIN_ACCOUNT)
    }
    await action.run(send, { refresh: CONNECTION_QUERY_KEYS })
  }

  return { accounts, account, adding, missing, select, name, setName, values, setValues, action, save, remove }
}
