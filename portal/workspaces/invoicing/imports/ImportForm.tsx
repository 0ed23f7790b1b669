import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import type { ImportOptions, NewImport } from '#core/api/invoicing/batchRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { InvoicingSetup, Issuer } from '#core/api/invoicing/setupRecords.ts'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { NameField } from '../bulk/NameField.tsx'
import { voucherTypeWithoutCustomer } from '../invoice/vouchers.ts'
import { FetchError } from '../parts/FetchError.tsx'
import { CardForm } from '../parts/Form.tsx'
import { renderRecordOptions } from '../parts/renderRecordOptions.tsx'

const TITLE = 'Prepará la facturación de un archivo'

const defaultsForIssuer = (issuer?: Issuer) => ({
  issuerId: issuer?.id ?? '',
  type: String(voucherTypeWithoutCustomer(issuer?.taxCondition)),
})

function FilesPager({ page, hasMore, onPage }: { page: number; hasMore: boolean; onPage: (page: number) => void }) {
  const renderStep = (label: string, to: number, allowed: boolean) => (
    <ActionButton type="button" size="sm" aria-disabled={!allowed} onClick={() => allowed && onPage(to)}>
      {label}
    </ActionButton>
  )
  return (
    <div className="flex flex-wrap items-center gap-2.5">
      {renderStep('Archivos anteriores', page - 1, page > 1)}
      <span role="status" className="figures text-muted text-note">
        {`Página ${page}`}
      </span>
      {renderStep('Más archivos', page + 1, hasMore)}
    </div>
  )
}

type Props = {
  setup: InvoicingSetup
  busy: boolean
  /** Whether to highlight the button as the main action of the page: true until a batch is selected. */
  isMainAction: boolean
  /** Resolves to whether the batch was prepared. */
  onPrepare: (batch: NewImport) => Promise<boolean>
}

export function ImportForm({ setup: { issuers, types }, busy, isMainAction, onPrepare }: Props) {
  const [page, setPage] = useState(1)
  const options = useQuery({
    queryKey: ['invoicing', 'import-options', page],
    queryFn: () => invoicingApi.importOptions(page),
    placeholderData: keepPreviousData,
  })
  const { values, field, choice, change, restart } = useDraft(
    { name: '', script: '', ...defaultsForIssuer(issuers[0]) },
    { name: 'importacion', busy, presets: ['issuerId', 'type'] },
  )
  // Keep the whole file, not only its id, so that it stays in the select while the user looks at other pages of files.
  const [file, setFile] = useState<ImportOptions['files'][number]>()
  const { files = [], readers = [], hasMore = false } = options.data ?? {}
  const offeredFiles = file && !files.some(({ id }) => id === file.id) ? [file, ...files] : files
  // If another tab has switched the company, the chosen issuer is no longer available.
  const isIssuerAvailable = issuers.some(({ id }) => id === values.issuerId)
  const hasFilesAndReaders = files.length > 0 && readers.length > 0

  async function prepare() {
    if (file && (await onPrepare({ ...values, type: Number(values.type), files: [file.id] }))) restart({})
  }

  return (
    <TitledCard
      title={TITLE}
      description="Adjuntá tu listado en el chat y pedinos preparar la facturación. Revisamos el formato y te dejamos el lote acá."
      className="print:hidden"
    >
      <CardForm label={TITLE} onSubmit={prepare}>
        <FetchError query={options} />
        {hasFilesAndReaders && (
          <div className="grid @3xl:grid-cols-3 @md:grid-cols-2 grid-cols-1 items-start gap-x-4 gap-y-3">
            <NameField label="Nombre del lote" {...field('name')} />
            <Field label="Emisor" required>
              <Select
                value={isIssuerAvailable ? values.issuerId : ''}
                placeholder="Elegí un emisor"
                onChange={({ target }) => change(defaultsForIssuer(issuers.find(({ id }) => id === target.value)))}
              >
                {renderRecordOptions(issuers)}
              </Select>
            </Field>
            <Field label="Tipo de factura por defecto">
              <Select {...choice('type')}>
                {renderOptions(types.filter(({ kind }) => kind === 'invoice').map(({ code, name }) => [code, name]))}
              </Select>
            </Field>
            <Field label="Archivo" required>
              <Select
                value={file?.id ?? ''}
                onChange={({ target }) => setFile(offeredFiles.find(({ id }) => id === target.value))}
              >
                {renderRecordOptions(offeredFiles, 'Elegí un archivo')}
              </Select>
            </Field>
            <Field label="Formato de lectura" required>
              <Select {...choice('script')}>{renderRecordOptions(readers, 'Elegí un formato probado')}</Select>
            </Field>
            <Button
              type="submit"
              className="justify-self-start @md:mt-6"
              variant={isMainAction ? 'dark' : 'outline'}
              disabled={busy}
            >
              {busy ? 'Leyendo archivo…' : 'Preparar vista previa'}
            </Button>
          </div>
        )}
        <div className="flex flex-wrap items-center justify-between gap-x-6 gap-y-3">
          {(hasFilesAndReaders || page > 1) && (
            <FilesPager page={page} hasMore={hasMore && !options.isPlaceholderData} onPage={setPage} />
          )}
          <p className="text-caption text-muted">
            Primero mostramos clientes, conceptos y totales. La carga prepara borradores; la emisión y el correo
            conservan sus autorizaciones.
          </p>
        </div>
      </CardForm>
    </TitledCard>
  )
}
