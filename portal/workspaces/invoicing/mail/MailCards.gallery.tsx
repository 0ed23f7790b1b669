import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { useState } from 'react'
import { SETUP } from '../samples.fixture.ts'
import { InvoicingAutomaticMail } from './InvoicingAutomaticMail.tsx'
import { InvoicingMailAccount } from './InvoicingMailAccount.tsx'

const SENDER = 'facturacion@cruzdelsur.example'
const CALLBACK = 'https://brivok.example/api/invoicing/mail/callback'

/**
 * Renders the cards with cached responses instead of requests. The keys of `cachedResponses` are the parts of the query
 * key after "invoicing".
 */
function Cards({
  cachedResponses,
  isGlobalAdmin = false,
}: {
  cachedResponses: Record<string, object>
  isGlobalAdmin?: boolean
}) {
  const [cache] = useState(() => {
    const filled = new QueryClient({ defaultOptions: { queries: { enabled: false } } })
    for (const [key, response] of Object.entries(cachedResponses))
      filled.setQueryData(['invoicing', ...key.split(' ')], response)
    return filled
  })
  return (
    <QueryClientProvider client={cache}>
      <div className="grid grid-cols-1 gap-3.5">
        <InvoicingMailAccount setup={{ ...SETUP, isGlobalAdmin }} />
        <InvoicingAutomaticMail issuerId="real" setup={SETUP} />
      </div>
    </QueryClientProvider>
  )
}

export const NothingSetUp = () => (
  <Cards
    isGlobalAdmin
    cachedResponses={{
      'mail-platform': { clientId: '', hasSecret: false, callback: CALLBACK },
      mail: { account: null, available: false },
      'mail-transactional': { configured: false },
      'delivery-settings real': { autoSend: false },
    }}
  />
)

export const Sending = () => (
  <Cards
    cachedResponses={{
      mail: { account: { email: SENDER, source: 'outgoing_mail' }, available: true },
      'mail-transactional': { configured: true, provider: 'smtp', fromEmail: SENDER, active: true },
      'delivery-settings real': { autoSend: true, sender: SENDER, note: 'Gracias por tu compra.' },
    }}
  />
)

export const Loading = () => <Cards isGlobalAdmin cachedResponses={{}} />
