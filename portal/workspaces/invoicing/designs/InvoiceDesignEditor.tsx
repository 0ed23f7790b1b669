import { readAsBase64 } from '#base/readAsBase64.ts'
import { errorMessage } from '#core/api/errors.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { InvoiceDesign, InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { safeImageData } from '#core/safeUrls.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextArea, TextInput } from '#kit/fields/TextInput.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { FileField } from '../parts/FileField.tsx'
import { PickList } from '../parts/PickList.tsx'
import { RecordFormCard } from '../parts/RecordFormCard.tsx'
import type { PageActionProps } from '../parts/useCardAction.ts'
import { useRecordForm } from '../parts/useRecordForm.ts'

const BLANK: InvoiceDesign = { name: '', color: '#27272f', footer: '' }
const DESIGN_FORM_OPTIONS = {
  blank: BLANK,
  fetchRows: async () => (await invoicingApi.setup()).designs,
  send: invoicingApi.saveDesign,
}
const LOGO_TYPES = ['image/png', 'image/jpeg']
const MAX_LOGO_BYTES = 2 * 1024 * 1024

async function readLogo(file: File) {
  if (!LOGO_TYPES.includes(file.type)) throw new Error('Usá un logo en PNG o JPEG.')
  if (file.size > MAX_LOGO_BYTES) throw new Error('Usá un logo de hasta 2 MB.')
  return `data:${file.type};base64,${await readAsBase64(file)}`
}

function renderLogo({ logo }: InvoiceDesign) {
  const source = safeImageData(logo)
  return source && <img src={source} alt="Logo" className="h-8 max-w-24 shrink-0 bg-white object-contain" />
}

/** A sample of a design. Its background is white in every theme, like the printed invoice. */
const DesignSample = ({ design }: { design: InvoiceDesign }) => (
  <>
    <span className="flex min-h-12 items-center justify-between gap-3 rounded-compact border bg-white px-3 py-2">
      <span style={{ color: design.color || BLANK.color }} className="font-bold">
        {design.name}
      </span>
      {renderLogo(design)}
    </span>
    <span className="mt-1.5 block whitespace-pre-line text-muted text-note">{design.footer || 'Sin texto al pie'}</span>
  </>
)

export function InvoiceDesignEditor({ setup, run, busy }: PageActionProps & { setup: InvoicingSetup }) {
  const form = useRecordForm(DESIGN_FORM_OPTIONS, { run, busy })
  const { values: design, change, action } = form

  // Do not use `action.run` for this. While another action is running, it would ignore the chosen file.
  async function loadLogo(file: File) {
    action.dismiss()
    try {
      change({ logo: await readLogo(file) })
    } catch (error) {
      action.showError(errorMessage(error))
    }
  }

  return (
    <div className="grid @3xl:grid-cols-2 grid-cols-1 items-start gap-3.5">
      <TitledCard title="Diseños de comprobantes">
        {setup.designs.length ? (
          <PickList label="Diseños" rows={setup.designs} chosenId={design.id} busy={busy} onChoose={form.open}>
            {(listed) => <DesignSample design={listed} />}
          </PickList>
        ) : (
          <EmptyState>Todavía no creaste diseños.</EmptyState>
        )}
        <p className="border-t px-4.5 py-3 text-muted text-note">
          La vista previa del comprobante muestra el mismo PDF que vas a descargar.
        </p>
      </TitledCard>
      <RecordFormCard
        title={design.id ? 'Editar diseño' : 'Nuevo diseño'}
        form={form}
        saveLabel="Guardar diseño"
        canEdit={setup.canEdit}
        onSave={form.save}
      >
        <Field label="Nombre" required className="col-span-full">
          <TextInput value={design.name} onChange={(name) => change({ name })} />
        </Field>
        <Field label="Color">
          <TextInput
            type="color"
            value={design.color || BLANK.color}
            onChange={(color) => change({ color })}
            className="cursor-pointer p-1 [&::-webkit-color-swatch-wrapper]:p-0 [&::-webkit-color-swatch]:rounded-md [&::-webkit-color-swatch]:border-0"
          />
        </Field>
        <FileField label="Logo" accept={LOGO_TYPES.join(',')} chosen={renderLogo(design)} onFile={loadLogo} />
        <Field label="Texto al pie" className="col-span-full">
          <TextArea value={design.footer} onChange={(footer) => change({ footer })} />
        </Field>
      </RecordFormCard>
    </div>
  )
}
