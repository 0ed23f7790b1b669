import { useQuery, useQueryClient } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import type { ServiceEmail, ServiceEmailSettings } from '#core/api/systemRecords.ts'
import { openAuthorizationPage } from '#core/authorization.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { useDraft } from '#kit/fields/useDraft.ts'
import { senderGoogleQuery, serviceEmailQuery } from '../systemQueries.ts'

/** The origin of Google's sign-in page. The build can set a different origin. */
const GOOGLE_ORIGIN = import.meta.env.BRIVOK_GOOGLE_AUTH_ORIGIN?.trim() || 'https://accounts.google.com'

/** Returns the form's values. They are empty until the settings have loaded, but the form is hidden until then. */
const toFormValues = (settings = {} as ServiceEmailSettings) => ({ ...settings, apiKey: '' })

/** Returns the stored settings with the user's changes, and the actions to save, authorize, test and disconnect. */
export function useServiceEmail() {
  const cache = useQueryClient()
  const stored = useQuery(serviceEmailQuery)
  const google = useQuery(senderGoogleQuery)
  const action = useAction()
  const draft = useDraft(toFormValues(stored.data), { name: 'remitente-del-servicio' })
  const edited = stored.data && draft.values

  async function saveMerged(changes: Partial<ServiceEmail> = {}) {
    const sent = await draft.mergeWithNewest(
      async () => toFormValues(await apiClient.serviceEmail()),
      ({ apiKey, ...settings }) => ({
        ...settings,
        ...(settings.provider === 'resend' && apiKey && { apiKey }),
        ...changes,
      }),
    )
    await apiClient.saveServiceEmail(sent)
    const { apiKey, ...settings } = sent
    // Update the cache, since the form would show the old settings until the refetch.
    cache.setQueryData(serviceEmailQuery.queryKey, settings)
    draft.restart({ ...changes, apiKey: '' })
  }

  const save = () =>
    action.run(() => saveMerged(), {
      name: 'save',
      notice: 'Guardamos la configuración. Se aplicará a los próximos envíos.',
      refresh: ['service-email'],
    })

  /**
   * Saves the form and starts Google's authorization. Turns the welcome mails off, so that none is sent before an
   * administrator has checked the account.
   */
  function authorizeGmail(settings: ServiceEmailSettings) {
    async function start() {
      await saveMerged({ onboardingEnabled: false })
      return apiClient.connectServiceEmailGoogle(settings.senderEmail)
    }
    const options = { start, origin: GOOGLE_ORIGIN, unsafeUrlMessage: 'No pudimos abrir Google.' }
    return action.run(() => openAuthorizationPage(options), { refresh: ['service-email'] })
  }

  const sendTest = () =>
    action.run(apiClient.testServiceEmail, {
      notice: ({ to, expectedFrom }) => `Te enviamos una prueba a ${to}. Fijate que llegue desde ${expectedFrom}.`,
    })

  const disconnect = () =>
    action.run(apiClient.disconnectServiceEmailGoogle, {
      notice: 'Desconectamos el remitente.',
      refresh: ['service-email-google', 'service-email'],
    })

  return { stored, google, action, edited, draft, save, authorizeGmail, sendTest, disconnect }
}

export type ServiceEmailProps = { mail: ReturnType<typeof useServiceEmail>; settings: ServiceEmailSettings }
