import { useEffect, useEffectEvent } from 'react'
import { useNavigate } from 'react-router'
import { sessionStore } from '#base/storage.ts'
import type { ConnectionTarget } from '#core/connectors/catalog.ts'
import { focusConnection } from '#core/connectors/connectionFocus.ts'
import { CONNECTION_INTENT_KEY } from '#core/session.ts'
import { openSettings } from '#kit/navStore.ts'

/** If the visitor followed a link to a connector before signing in, opens this connector now. */
export function useOpenRequestedConnection() {
  const navigate = useNavigate()
  const openTarget = useEffectEvent((target?: ConnectionTarget) => {
    if (target?.kind === 'billing') void navigate(`/facturacion?tab=${target.tab}`, { replace: true })
    if (target?.kind !== 'settings') return
    if (target.search) focusConnection(target.search)
    openSettings(target.tab, target.worker ? { kind: 'worker', id: target.worker } : null)
  })
  useEffect(() => {
    if (sessionStore.get(CONNECTION_INTENT_KEY) === null) return
    import('#core/connectors/connectionIntent.ts').then(
      ({ takeConnection }) => openTarget(takeConnection()?.target),
      // If the code cannot be loaded, the link's target stays stored for the next start.
      () => {},
    )
  }, [])
}
