import { useState } from 'react'
import { digitsOf } from '#base/text.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { Button } from '#core/ui/Button.tsx'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { ArrowPathIcon } from '#locale/brivokUiIcons.ts'
import { formatAnyDate, formatDateTime } from '#locale/formatDates.ts'
import { formatPointOfSale } from '../../invoice/vouchers.ts'
import { CardActionOutcome } from '../../parts/ActionOutcome.tsx'
import { FileField } from '../../parts/FileField.tsx'
import { ButtonRow, FieldGrid } from '../../parts/Form.tsx'
import { useCardAction } from '../../parts/useCardAction.ts'
import { CertificateRequest } from './CertificateRequest.tsx'
import type { StepsProps } from './DelegationSteps.tsx'
import { CERTIFICATE_TYPES, type CertificateFiles, KEY_TYPES, readCertificate } from './readCertificate.ts'
import { VerificationBox } from './VerificationBox.tsx'

export function CertificateSteps(props: StepsProps) {
  const { issuer, state } = props
  const action = useCardAction(props)
  const [cuit, setCuit] = useState(digitsOf(issuer.cuit ?? ''))
  const [hasOwnKey, setHasOwnKey] = useState(false)
  const [files, setFiles] = useState<CertificateFiles>({})
  const { certificate, verification } = state ?? {}
  const points = verification?.pointsOfSale?.map(formatPointOfSale).join(', ')

  async function save() {
    const texts = await readCertificate(files, 'Revisá el tamaño de los archivos del certificado.')
    if (!hasOwnKey) await invoicingApi.attachCertificate(issuer.id, texts.certificate)
    else if (files.key) await invoicingApi.credentials(issuer.id, { ...texts, certificateCuit: cuit })
    else throw new Error('Elegí la clave privada de tu certificado.')
    setFiles({})
  }

  return (
    <>
      <CertificateRequest {...props} cuit={cuit} onCuit={setCuit} />
      <Checkbox
        label="Ya tengo un certificado y su clave privada"
        checked={hasOwnKey}
        onChange={(ticked) => {
          setHasOwnKey(ticked)
          setFiles({})
        }}
      />
      <FieldGrid>
        <FileField
          label="Certificado entregado por ARCA"
          accept={CERTIFICATE_TYPES}
          chosen={files.certificate?.name}
          onFile={(file) => setFiles({ ...files, certificate: file })}
        />
        {hasOwnKey && (
          <FileField
            label="Clave privada del certificado"
            accept={KEY_TYPES}
            chosen={files.key?.name}
            onFile={(key) => setFiles({ ...files, key })}
          />
        )}
      </FieldGrid>
      <ButtonRow>
        <Button variant="dark" disabled={action.busy || !files.certificate} onClick={() => action.run(save)}>
          Guardar certificado
        </Button>
        <Button
          variant={certificate && !verification?.ready && !files.certificate ? 'dark' : 'outline'}
          disabled={action.busy || !certificate}
          onClick={() => action.run(() => invoicingApi.checkConnection(issuer.id), { name: 'check' })}
        >
          <ArrowPathIcon />
          Comprobar conexión
        </Button>
      </ButtonRow>
      <CardActionOutcome {...action} busyLabel={action.running === 'check' ? 'Consultando a ARCA…' : undefined} />
      {certificate && (
        <p className="text-muted text-note">
          Certificado de {certificate.certificateCuit} · Vence el {formatAnyDate(certificate.expiresAt)}
        </p>
      )}
      {verification && (
        <VerificationBox key={verification.checkedAt} ready={verification.ready}>
          <p>{verification.message}</p>
          {points && <p>Puntos de venta disponibles: {points}</p>}
          <p>Última comprobación: {formatDateTime(verification.checkedAt)}</p>
        </VerificationBox>
      )}
    </>
  )
}
