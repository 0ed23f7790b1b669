import type { OutgoingMailStatus } from '#core/api/outgoingMailRecords.ts'

type Status = OutgoingMailStatus | undefined

const USUAL_PROVIDERS = [
  { id: 'google', name: 'Gmail' },
  { id: 'microsoft', name: 'Outlook' },
]

export const mailProviderName = (provider: string) =>
  USUAL_PROVIDERS.find(({ id }) => id === provider)?.name ?? 'Correo'

/** The connected mailbox of a provider. */
export const mailboxOf = (status: Status, provider: string) =>
  status?.accounts.find((account) => account.provider === provider)?.email

export const defaultProvider = (status: Status) =>
  status?.accounts[0]?.provider ?? status?.providers.find(({ available }) => available)?.id ?? 'google'

/** A mail's own provider is among them even when it is no longer offered, or the choice would show another. */
export function senderChoices(status: Status, current: string) {
  const offered = status?.providers.length ? status.providers : USUAL_PROVIDERS
  const own = offered.some(({ id }) => id === current) ? [] : [{ id: current, name: mailProviderName(current) }]
  // While the accounts are not known, none is called unconnected.
  const unconnected = status ? ' · Sin conectar' : ''
  return [...offered, ...own].map(({ id, name }) => ({ id, label: mailboxOf(status, id) ?? name + unconnected }))
}
