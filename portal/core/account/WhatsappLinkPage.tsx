import { lazy, Suspense } from 'react'
import { AuthPlaceholder } from './shell/AuthPlaceholder.tsx'

const WhatsappLinking = lazy(async () => ({
  default: (await import('../public-pages/whatsapp/WhatsappLinking.tsx')).WhatsappLinking,
}))

/** Few visitors come here, so its body is no part of the sign-in page's download. */
export function WhatsappLinkPage() {
  return (
    <Suspense fallback={<AuthPlaceholder />}>
      <WhatsappLinking />
    </Suspense>
  )
}
