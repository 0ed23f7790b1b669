import { publicOrigin, whatsappShareAddress } from '#core/addresses.ts'
import { buttonVariants } from '#core/ui/Button.tsx'
import { CopyButton } from '#kit/actions/CopyButton.tsx'
import { ChatBubbleOvalLeftIcon } from '#locale/brivokUiIcons.ts'

export type CreatedLink = { path: string; party: string }

/**
 * The only place where a link's address is ever seen. One click selects it, for when the clipboard refuses. It outlasts
 * the notice, and the next link's failure: without its name somebody would send one customer's account to another.
 */
export function CreatedLinkStrip({ path, party }: CreatedLink) {
  const address = publicOrigin() + path
  // A bare address from a site that the customer does not know looks like a fraud.
  const message = `Hola, este es el enlace privado para ver tu cuenta con nosotros: ${address}`
  return (
    <div className="flex min-w-0 flex-wrap items-center gap-x-3 gap-y-1.5 rounded-control bg-accent-soft py-1.5 pr-1.5 pl-3">
      <strong className="wrap-anywhere text-compact">{party}</strong>
      <code className="min-w-0 grow basis-40 select-all max-sm:basis-full truncate font-mono text-compact">
        {address}
      </code>
      <CopyButton showLabel text={address} label="Copiar enlace" copiedLabel="Enlace copiado al portapapeles." />
      <a href={whatsappShareAddress(message)} target="_blank" rel="noreferrer" className={buttonVariants()}>
        <ChatBubbleOvalLeftIcon />
        Enviar por WhatsApp
      </a>
    </div>
  )
}
