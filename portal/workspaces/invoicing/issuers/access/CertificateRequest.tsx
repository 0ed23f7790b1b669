import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { Button } from '#core/ui/Button.tsx'
import { saveFile } from '#kit/download.ts'
import { DownloadIcon } from '#locale/brivokUiIcons.ts'
import { CardActionOutcome } from '../../parts/ActionOutcome.tsx'
import { useCardAction } from '../../parts/useCardAction.ts'
import { isCompleteCuit } from '../issuerLabels.ts'
import { GuideLink } from './ArcaLinks.tsx'
import { CERTIFICATE_GUIDE } from './arcaSite.ts'
import { CuitField } from './CuitField.tsx'
import type { StepsProps } from './DelegationSteps.tsx'

type Props = StepsProps & { cuit: string; onCuit: (digits: string) => void }

/** Downloads the signing request for a certificate, and explains what to do with it at ARCA. */
export function CertificateRequest({ issuer, state, cuit, onCuit, ...page }: Props) {
  const action = useCardAction(page)

  async function download() {
    const { request, certificateCuit, mode } = await invoicingApi.certificateRequest(issuer.id, cuit)
    const name = `BRIVOK-${certificateCuit}-${mode === 'production' ? 'produccion' : 'pruebas'}.csr`
    saveFile(request, name, 'application/pkcs10')
  }

  return (
    <>
      <div className="flex flex-wrap items-end gap-3">
        <CuitField label="CUIT del titular del certificado" value={cuit} onChange={onCuit} className="w-60" />
        <Button
          variant={state && !state.hasRequest && !state.certificate ? 'dark' : 'outline'}
          disabled={action.busy || !isCompleteCuit(cuit)}
          onClick={() => action.run(download)}
        >
          <DownloadIcon />
          {state?.hasRequest ? 'Descargar solicitud pendiente' : 'Descargar solicitud de certificado'}
        </Button>
      </div>
      <CardActionOutcome {...action} />
      <ol className="grid max-w-prose list-decimal gap-1.5 pl-5 marker:font-semibold marker:text-muted">
        <li>Descargá la solicitud. Guardamos la clave privada protegida en BRIVOK.</li>
        <li>
          Ingresá en ARCA con tu clave fiscal.{' '}
          {issuer.mode === 'production'
            ? 'En Administrador de Certificados Digitales, creá el certificado usando el archivo descargado. En Administrador de Relaciones, autorizá Facturación Electrónica para ese certificado y el CUIT que va a facturar.'
            : 'En el servicio de pruebas WSASS, generá el certificado con el archivo descargado y autorizá el servicio de facturación electrónica para este CUIT.'}{' '}
          <GuideLink href={CERTIFICATE_GUIDE}>Ver guía de ARCA</GuideLink>
        </li>
        <li>
          Subí el certificado que te entregó ARCA y comprobá la conexión. Tu punto de venta debe estar habilitado para
          facturación electrónica por servicios web.
        </li>
      </ol>
    </>
  )
}
