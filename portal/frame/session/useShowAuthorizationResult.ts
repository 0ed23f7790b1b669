import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { messageFromUrl } from '#core/messageFromUrl.ts'
import { openSettings, type SettingsNotice } from '#kit/navStore.ts'
import { getLanguage } from '#locale/language.ts'
import { sessionTexts } from '#locale/texts/session.ts'
import { textsIn } from '#locale/translate.ts'

/**
 * For each service that sends the user back after an authorization: the URL parameter with the result, and the queries
 * to refetch.
 */
const AUTHORIZED_SERVICES = [
  { parameter: 'drive', service: 'drive', stale: ['drive'] },
  { parameter: 'correo', service: 'mail', stale: ['mail', 'platforms', 'requests', 'request'] },
] as const

function createAuthorizationNotice(
  service: SettingsNotice['service'],
  outcome: string | null,
  reason: string | null,
): SettingsNotice {
  const t = textsIn(getLanguage(), sessionTexts)
  if (outcome === 'ok') return { service, tone: 'ok', text: t(`set.${service}_ok`) }
  if (outcome === 'cancelado') return { service, tone: 'bad', text: t(`set.${service}_no`) }
  return { service, tone: 'bad', text: messageFromUrl(reason) || t(`set.${service}_fail`) }
}

/** Shows whether the authorization of Drive or of a mailbox has worked, when that service sends the user back. */
export function useShowAuthorizationResult() {
  const cache = useQueryClient()
  const navigate = useNavigate()
  const { search } = useLocation()
  useEffect(() => {
    const query = new URLSearchParams(search)
    const returned = AUTHORIZED_SERVICES.find(({ parameter }) => query.has(parameter))
    if (!returned) return
    for (const key of returned.stale) void cache.invalidateQueries({ queryKey: [key] })
    openSettings(
      'conexiones',
      null,
      createAuthorizationNotice(returned.service, query.get(returned.parameter), query.get('motivo')),
    )
    void navigate('/', { replace: true })
  }, [search, cache, navigate])
}
