import { memo } from 'react'
import { addFullStop, joinWithDots } from '#base/text.ts'
import { whatsappShareUrl } from '#core/safeUrls.ts'
import { ActionButton, buttonVariants } from '#core/ui/Button.tsx'
import { CardDescription, CardTitle } from '#core/ui/Card.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { copyText } from '#kit/actions/useCopy.ts'
import { CopyIcon, PaperAirplaneIcon } from '#locale/brivokUiIcons.ts'
import { pluralize } from '../../shared/pluralize.ts'
import type { ClientObligations } from './records.ts'
import { SwitchCompanyButton } from './SwitchCompanyButton.tsx'
import type { FirmWrites, ShowOutcome } from './useFirmWrites.ts'

type Props = { client: ClientObligations; companySwitchWrites: FirmWrites; showOutcome: ShowOutcome }

/**
 * The name and buttons of a company in the list of filings. On a narrow page, the buttons are below the filings,
 * because those for the document request appear and disappear when a filing changes, and must not move the filings.
 */
export const ClientHeading = memo(function ClientHeading({ client, companySwitchWrites, showOutcome }: Props) {
  const { nombre, faltantes_doc: missingCount, mensaje_reclamo: documentRequest } = client

  async function copyRequest(text: string) {
    const notice = addFullStop(`Copiamos el pedido de documentación faltante para ${nombre}`)
    if (await copyText(text)) showOutcome({ notice })
    else showOutcome({ error: 'No pudimos copiar al portapapeles. Probá abrir WhatsApp directo.' })
  }

  return (
    <>
      <div className="min-w-0">
        <div className="flex @max-xl:flex-col items-start @xl:items-center gap-x-2 gap-y-1">
          <CardTitle as="h2" title={nombre} className="max-w-full">
            {nombre}
          </CardTitle>
          <Pill tone={missingCount > 0 ? 'bad' : 'ok'}>
            {missingCount > 0 ? pluralize(missingCount, 'doc faltante', 'doc faltantes') : 'Documentación al día'}
          </Pill>
        </div>
        <CardDescription className="figures mt-0.5 whitespace-normal">
          {joinWithDots(
            client.pais,
            client.moneda,
            `${client.completadas} de ${client.total} obligaciones listas o presentadas`,
            'clic en cada ítem para avanzar estado',
          )}
        </CardDescription>
      </div>
      <div className="@max-4xl:order-last flex flex-wrap items-start @4xl:justify-end gap-2 empty:hidden print:hidden">
        {documentRequest && (
          <>
            <ActionButton type="button" onClick={() => copyRequest(documentRequest)}>
              <CopyIcon />
              Copiar pedido
            </ActionButton>
            <a href={whatsappShareUrl(documentRequest)} target="_blank" rel="noreferrer" className={buttonVariants()}>
              <PaperAirplaneIcon />
              Pedir por WhatsApp
            </a>
          </>
        )}
        <SwitchCompanyButton client={client} companySwitchWrites={companySwitchWrites} />
      </div>
    </>
  )
})
