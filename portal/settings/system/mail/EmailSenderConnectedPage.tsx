/*
 * Tells the user how a Google authorization ended, for either the shared inboxes or the sender of
 * the welcome mails. The URL decides which connection is queried and which texts are used, but
 * success also needs an account address from the server.
 */
import { useQuery } from '@tanstack/react-query'
import { useSearchParams } from 'react-router'
import { ReturnCard } from '#core/public-pages/ReturnCard.tsx'
import { SmallPrint } from '#core/public-pages/SingleCardPage.tsx'
import { inboxGoogleQuery, senderGoogleQuery } from '../systemQueries.ts'

const INBOX_TEXTS = {
  confirmed: 'Las bandejas están autorizadas',
  unconfirmed: 'Conexión de las bandejas',
  next: 'Ya podés pedir tu dirección desde una conversación privada o crearla en Correo. Cada persona elige si necesita una bandeja.',
}
const SENDER_TEXTS = {
  confirmed: 'Tu remitente está autorizado',
  unconfirmed: 'Conexión del remitente',
  next: 'Volvé a Configuración → Cuenta → Correos de bienvenida y acceso, activá el acompañamiento y guardá. Autorizar Google no inicia la secuencia por sí solo.',
}

/** The page to which Google returns. Anyone can open its URL, so it asks the server whether Google is connected. */
export function EmailSenderConnectedPage() {
  const [query] = useSearchParams()
  // Only the exact value 1 selects the inboxes; `bandejas=2` or no parameter means the sender.
  const forInboxes = query.get('bandejas') === '1'
  // Both hooks must run on each render, so `enabled` picks the one that fetches. Without retries,
  // a failed request ends the "Comprobando" text at once.
  const inboxes = useQuery({ ...inboxGoogleQuery, retry: false, enabled: forInboxes })
  const sender = useQuery({ ...senderGoogleQuery, retry: false, enabled: !forInboxes })
  const [google, texts] = forInboxes ? [inboxes, INBOX_TEXTS] : [sender, SENDER_TEXTS]
  // Falsy if the URL doesn't say ok, the query has no data or the address is empty.
  const account = query.get('result') === 'ok' && google.data?.email
  const outcome = account
    ? `Google confirmó ${account}.`
    : 'No pudimos confirmar la conexión. Podés volver a intentarlo desde tu cuenta.'

  return (
    <ReturnCard
      to="/"
      back="Volver a BRIVOK AI"
      title={account ? texts.confirmed : texts.unconfirmed}
      description={google.isPending ? 'Comprobando tu conexión…' : outcome}
    >
      <SmallPrint>{texts.next}</SmallPrint>
    </ReturnCard>
  )
}
