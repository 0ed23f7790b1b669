import { useState } from 'react'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { IssuerMode } from '#core/api/invoicing/setupRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ShieldCheckIcon } from '#locale/brivokUiIcons.ts'
import { LabelSelect } from '../../../shared/forms/LabelSelect.tsx'
import { FetchError } from '../../parts/FetchError.tsx'
import { FileField } from '../../parts/FileField.tsx'
import { ButtonRow } from '../../parts/Form.tsx'
import { useInvoicingAction } from '../../parts/useInvoicingAction.ts'
import { WorkspaceCard } from '../../parts/WorkspaceCard.tsx'
import { isCompleteCuit } from '../issuerLabels.ts'
import { CuitField } from './CuitField.tsx'
import { usePlatformAuthorization } from './queries.ts'
import { CERTIFICATE_TYPES, type CertificateFiles, KEY_TYPES, readCertificate } from './readCertificate.ts'

const ENVIRONMENTS = { production: 'Producción', homologation: 'Homologación' }

/**
 * The form for BRIVOK's own ARCA certificate, with which it issues invoices for all companies that have authorized it.
 */
export function ArcaPlatform() {
  const action = useInvoicingAction()
  const draft = useDraft({ mode: 'production' as IssuerMode, certificateCuit: '' })
  const [files, setFiles] = useState<CertificateFiles>({})
  const status = usePlatformAuthorization(draft.values.mode)
  const isComplete = files.certificate && files.key && isCompleteCuit(draft.values.certificateCuit)

  async function save() {
    const texts = await readCertificate(files, 'Revisá el tamaño de los archivos.')
    await invoicingApi.saveProvider({ ...draft.values, ...texts })
    draft.restart({})
    setFiles({})
  }

  return (
    <WorkspaceCard icon={ShieldCheckIcon} title="Autorización fiscal de BRIVOK">
      <p className="max-w-prose text-muted">
        Configuración del equipo para consultar datos fiscales y facturar por las empresas que nos autoricen. El
        certificado debe tener habilitados Facturación Electrónica y Consulta a Padrón Alcance 5.
      </p>
      <p role="status" className="flex">
        {status.isPending && <Pill>Consultando el estado…</Pill>}
        {status.isSuccess &&
          (status.data.available ? (
            <Pill tone="ok">Certificado configurado · {status.data.certificateCuit}</Pill>
          ) : (
            <Pill tone="warn">Pendiente de configurar</Pill>
          ))}
      </p>
      <div className="grid @sm:grid-cols-2 max-w-3xl grid-cols-1 gap-x-4 gap-y-3">
        <Field label="Entorno">
          <LabelSelect
            labels={ENVIRONMENTS}
            busy={action.busy}
            value={draft.values.mode}
            onChange={({ target }) => draft.fill({ mode: target.value as IssuerMode })}
          />
        </Field>
        <CuitField label="CUIT del titular" {...draft.field('certificateCuit')} />
        <FileField
          label="Certificado"
          accept={CERTIFICATE_TYPES}
          chosen={files.certificate?.name}
          onFile={(certificate) => setFiles({ ...files, certificate })}
        />
        <FileField
          label="Clave privada"
          accept={KEY_TYPES}
          chosen={files.key?.name}
          onFile={(key) => setFiles({ ...files, key })}
        />
      </div>
      {action.error ? <ActionLine {...action} /> : <FetchError query={status} />}
      <ButtonRow>
        <Button variant="dark" disabled={action.busy || !isComplete} onClick={() => action.run(save)}>
          Guardar autorización fiscal
        </Button>
      </ButtonRow>
    </WorkspaceCard>
  )
}
