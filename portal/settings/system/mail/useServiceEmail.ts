import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { ServiceEmail, ServiceEmailSettings } from '#core/api/systemRecords.ts'
import { authorise } from '#core/authorisation.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { senderGoogleQuery, serviceEmailQuery } from '../systemQueries.ts'

/** From the environment of the build. */
const GOOGLE_ORIGIN = import.meta.env.BRIVOK_GOOGLE_AUTH_ORIGIN?.trim() || 'https://accounts.google.com'

type TextName = Exclude<keyof ServiceEmail, 'provider' | 'onboardingEnabled'>

/** The stored settings under what was changed in the form, and the four things that can be done with them. */
export function useServiceEmail() {
  const cache = useQueryClient()
  const stored = useQuery(serviceEmailQuery)
  const google = useQuery(senderGoogleQuery)
  const action = useAction()
  const [changes, setChanges] = useState<Partial<ServiceEmail>>({})
  const [apiKey, setApiKey] = useState('')
  const edited = stored.data && { ...stored.data, ...changes }
  useLeaveCheck({ changed: apiKey !== '' || JSON.stringify(edited) !== JSON.stringify(stored.data) })
  const change = (more: Partial<ServiceEmail>) => setChanges((known) => ({ ...known, ...more }))

  async function store(settings: ServiceEmailSettings) {
    const key = settings.provider === 'resend' && apiKey ? { apiKey } : {}
    await apiClient.saveServiceEmail({ ...settings, ...key })
    // Until the record is read again the form would fall back to the one from before.
    cache.setQueryData(serviceEmailQuery.queryKey, settings)
    // Only what was typed while the request ran is not saved yet, and stays.
    setApiKey((now) => (now === apiKey ? '' : now))
    setChanges((now) =>
      Object.fromEntries(Object.entries(now).filter(([name, value]) => value !== changes[name as keyof ServiceEmail])),
    )
  }

  const save = (settings: ServiceEmailSettings) =>
    action.run(() => store(settings), {
      name: 'save',
      notice: 'Guardamos la configuración. Se aplicará a los próximos envíos.',
      refresh: ['service-email'],
    })

  /** The welcome mails rest until somebody has seen that the new account works, and turns them on again. */
  function authoriseGmail(settings: ServiceEmailSettings) {
    async function start() {
      await store({ ...settings, onboardingEnabled: false })
      return apiClient.connectServiceEmailGoogle(settings.senderEmail)
    }
    const way = { start, origin: GOOGLE_ORIGIN, refused: 'No pudimos abrir Google.' }
    return action.run(() => authorise(way), { refresh: ['service-email'] })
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

  const field = (name: TextName) => ({ value: edited?.[name], onChange: (text: string) => change({ [name]: text }) })
  const key = { value: apiKey, onChange: setApiKey }

  return { stored, google, action, edited, change, field, key, save, authoriseGmail, sendTest, disconnect }
}

export type ServiceEmailProps = { mail: ReturnType<typeof useServiceEmail>; settings: ServiceEmailSettings }
