import { expect, test, vi } from 'vitest'
import { DEMO_PASSWORD } from '#demo/accounts.ts'
import { createDemoApp } from '#demo/app.ts'
import { clientPortalApi } from '#workspaces/client-portal/clientPortalApi.ts'
import type { PortalSubmission } from '#workspaces/client-portal/records.ts'
import { apiClient } from './apiClient.ts'
import type { Channel, ScheduledReport } from './channelRecords.ts'
import type { CrmActivity, CrmDeal } from './crm.ts'
import { commonErrorText } from './errors.ts'
import { invoicingApi } from './invoicing/invoicingApi.ts'
import type { ObjectPendingChange } from './objectRecords.ts'
import type { PersonalSubscription } from './personalFinanceRecords.ts'
import type { ScraperRecord } from './platformRecords.ts'

/**
 * Sends all calls to a demonstration server. Returns a function that makes the next write fail, before or after the
 * server has done it.
 */
async function signIn(username: string) {
  const { app } = await createDemoApp({ pace: 0 })
  let cookie = ''
  let failure: 'before' | 'after' | undefined
  vi.stubGlobal('fetch', async (path: string, init: RequestInit = {}) => {
    const headers = new Headers(init.headers)
    headers.set('cookie', cookie)
    const moment = init.method && init.method !== 'GET' ? failure : undefined
    if (moment) failure = undefined
    const response = moment === 'before' ? undefined : await app.request(path, { ...init, headers })
    cookie = response?.headers.get('set-cookie')?.split(';')[0] || cookie
    return response && !moment ? response : new Response(null, { status: 500 })
  })
  await apiClient.login(`${username}@demo.test`, DEMO_PASSWORD)
  return (moment: typeof failure) => {
    failure = moment
  }
}

const RECIPIENT = { to: 'facturas@a.example', confirmed: true } as const
const firstDeal = async () => (await apiClient.crmWorkspace()).deals.find(({ stage }) => stage === 'lead') as CrmDeal
const firstTask = async () => (await apiClient.crmWorkspace()).activities.find(({ done }) => !done) as CrmActivity
const firstSubscription = async () =>
  (await apiClient.pfWorkspace()).subscriptions.find(({ active }) => active) as PersonalSubscription
const isActive = ({ state }: { state: string }) => state === 'active'
const firstChannel = async () => (await apiClient.channels()).canales.find(({ activo }) => activo) as Channel
const TERMS = { arancelBp: 180, ivaSobreArancelBp: 2100, slaDiasHabiles: 2, toleranciaBp: 5 }

test.each([
  ['a sign-out', 'admin', () => apiClient.logout()],
  ['a new title', 'admin', () => apiClient.renameConversation('diario', 'Otro')],
  ['a shared conversation', 'admin', () => apiClient.shareConversation('diario', true)],
  ['a deleted conversation', 'admin', () => apiClient.deleteConversation('diario')],
  ['a dismissed proposal', 'admin', () => apiClient.decideProposal('vencidas', 'descartada')],
  ['a deleted section', 'admin', () => apiClient.deleteSection('ventas')],
  [
    "an acquirer's contract",
    'admin',
    () => apiClient.reconcileGuardarContrato({ plataforma: 'payway', medioPago: 'qr', notas: '', ...TERMS }),
  ],
  [
    'a mail template',
    'admin',
    () => apiClient.outgoingMailSaveTemplate({ name: 'Factura', subject: '', body: 'Va la factura.', scope: 'org' }),
  ],
  ['a resized widget', 'admin', () => apiClient.updateWidget('presupuesto-cotizaciones', { ancho: 1 })],
  ['a paused flow', 'admin', () => apiClient.setObjRule('aviso-ganado', { activo: false })],
  ['a paused source', 'admin', () => apiClient.setObjSource('hojas-de-ruta', { activo: false })],
  [
    'an approved change',
    'admin',
    async () => {
      const [change] = (await apiClient.objPending()) as [ObjectPendingChange]
      await apiClient.resolvePending(change, true)
    },
  ],
  ['an approved invoice design', 'admin', () => invoicingApi.approveDesign('dis-4', 1)],
  [
    'a cancelled draft',
    'admin',
    async () => invoicingApi.cancel((await invoicingApi.list({ state: 'draft' })).items[0]?.id ?? ''),
  ],
  ["a customer's address for invoices", 'admin', () => invoicingApi.saveCustomerRecipient('cli-1', RECIPIENT)],
  [
    'a paused or restarted schedule',
    'admin',
    async () => {
      const [schedule] = await invoicingApi.schedules()
      await invoicingApi.setSchedule(schedule?.id ?? '', !schedule?.active)
    },
  ],
  [
    'a dismissed bank credit',
    'admin',
    async () => invoicingApi.dismissBankMatch((await invoicingApi.bankMatches()).pending[0]?.id ?? ''),
  ],
  [
    'a paused contract',
    'admin',
    async () => {
      const { id = '' } = (await invoicingApi.contracts({ q: '', page: 1 })).items.find(isActive) ?? {}
      const { revision } = await invoicingApi.contract(id)
      await invoicingApi.contractAction(id, 'pause', { revision, confirmed: true })
    },
  ],
  ['a paused channel', 'admin', async () => apiClient.updateChannel((await firstChannel()).id, { activo: false })],
  ['a deleted schedule', 'admin', async () => apiClient.deleteSchedule((await apiClient.schedules())[0]?.id ?? '')],
  [
    'a reader restored to its previous version',
    'admin',
    async () => {
      const reader = (await apiClient.scrapers()).find(({ version }) => version > 1) as ScraperRecord
      await apiClient.updateScraper(reader, { volver_version_anterior: true })
    },
  ],
  [
    'a destination with real sending enabled',
    'admin',
    async () => {
      const { destinos } = await apiClient.documents()
      const simulated = destinos.find(({ envio_real }) => !envio_real)
      await apiClient.updateDestination(simulated?.id ?? '', { envio_real: true })
    },
  ],
  ["the assistant's voice setting", 'admin', () => apiClient.setVoz('nunca')],
  [
    'a suspended colleague',
    'admin',
    async () => {
      const member = (await apiClient.authUsers()).find(({ role }) => role === 'member')
      await apiClient.updateAuthUser(member?.username ?? '', { disabled: true })
    },
  ],
  [
    'a deal in a new stage',
    'admin',
    async () => apiClient.crmUpdateDeal((await firstDeal()).id, { stage: 'negotiation', currency: 'USD' }),
  ],
  ['an archived deal', 'admin', async () => apiClient.crmArchiveDeal((await firstDeal()).id)],
  ['a finished task', 'admin', async () => apiClient.crmUpdateActivity((await firstTask()).id, { done: true })],
  ['a deleted activity', 'admin', async () => apiClient.crmDeleteActivity((await firstTask()).id)],
  [
    'a deleted expense',
    'admin',
    async () => {
      const month = await apiClient.pfWorkspace()
      await apiClient.pfDeleteMovement(month.movements[0]?.id ?? '', month)
    },
  ],
  [
    'a removed budget limit',
    'admin',
    async () => {
      const { categories } = await apiClient.pfWorkspace()
      const { category = '' } = categories.find(({ limitCents }) => limitCents) ?? {}
      await apiClient.pfUpsertBudget({ category, currency: 'ARS', limitCents: 0 })
    },
  ],
  [
    'a savings account',
    'admin',
    () => apiClient.pfUpsertAccount({ name: 'Frasco', kind: 'efectivo', balanceCents: 500, currency: 'ARS' }),
  ],
  ['a paused subscription', 'admin', async () => apiClient.pfToggleSubscription((await firstSubscription()).id, false)],
  [
    "a customer's revoked link",
    'admin',
    async () => {
      const { id = '' } = (await clientPortalApi.enlaces()).find(({ activo }) => activo) ?? {}
      await clientPortalApi.revocarEnlace(id)
    },
  ],
  [
    "a customer's approved payment notice",
    'admin',
    async () => {
      const sent = (await clientPortalApi.envios()).find(({ estado }) => estado === 'pendiente') as PortalSubmission
      expect(await clientPortalApi.revisarEnvio(sent, 'aprobar')).toMatchObject({ estado: 'aprobado' })
    },
  ],
  ['a new client company', 'contador', () => apiClient.estudioSumar('Vivero Sur')],
])('after a lost response, %s counts as done only if the server did it', async (_, username, write) => {
  const failNext = await signIn(username)
  failNext('before')
  await expect(write()).rejects.toMatchObject({ status: 500, repeatRisk: undefined })
  failNext('after')
  await write()
})

test('after a lost response, a report counts as sent only if the server lists the delivery; otherwise the outcome is unknown', async () => {
  const failNext = await signIn('admin')
  const report = async () => (await apiClient.channels()).informes[0] as ScheduledReport
  failNext('after')
  await apiClient.runReport(await report())
  failNext('before')
  await expect(apiClient.runReport(await report())).rejects.toMatchObject({ repeatRisk: 'duplicate' })
})

test('if two users restore the previous version of a reader, it goes back only one version', async () => {
  await signIn('admin')
  const reader = (await apiClient.scrapers()).find(({ version }) => version > 2) as ScraperRecord
  const setBack = () => apiClient.updateScraper(reader, { volver_version_anterior: true })
  await setBack()
  await expect(setBack()).rejects.toThrow(commonErrorText('c.cambiado'))
})
