import { useEffect } from 'react'
import { useNavigate, useParams } from 'react-router'
import { connectorBySlug } from './catalog.ts'
import { rememberConnection } from './connectionIntent.ts'

export function ConnectionEntry() {
  const { slug = '' } = useParams()
  const navigate = useNavigate()
  useEffect(() => {
    rememberConnection(slug)
    void navigate(connectorBySlug(slug)?.target ? '/' : '/conexiones/', { replace: true })
  }, [slug, navigate])
  return (
    <p role="status" lang="es" className="grid min-h-dvh place-items-center text-muted">
      Abriendo BRIVOK…
    </p>
  )
}
