import type { OutgoingMailStatus } from '#core/api/outgoingMailRecords.ts'

type Status = OutgoingMailStatus | undefined

const USUAL_PROVIDERS = [
  { id: 'google', name: 'Gmail' },
  { id: 'microsoft', name: 'Outlook' },
]

export const mailProviderName = (provider: string) =>
  USUAL_PROVIDERS.find(({ id }) => id === provider)?.name ?? 'Correo'

/** Returns the address of the mailbox that the user has connected at this provider. */
export const connectedAddress = (status: Status, provider: string) =>
  status?.accounts.find((account) => account.provider === provider)?.email

export const defaultMailProvider = (status: Status) =>
  status?.accounts[0]?.provider ?? status?.providers.find(({ available }) => available)?.id ?? 'google'

/**
 * Returns the options for the sender. The provider of the current mail is included even if it is no longer available.
 * Otherwise the select would show another provider.
 */
export function senderOptions(status: Status, currentProvider: string) {
  const providers = status?.providers.length ? status.providers : USUAL_PROVIDERS
  const missing = providers.some(({ id }) => id === currentProvider)
    ? []
    : [{ id: currentProvider, name: mailProviderName(currentProvider) }]
  // While the accounts are loading, do not label any provider as unconnected.
  const unconnected = status ? ' · Sin conectar' : ''
  return [...providers, ...missing].map(({ id, name }) => ({
    id,
    label: connectedAddress(status, id) ?? name + unconnected,
  }))
}
