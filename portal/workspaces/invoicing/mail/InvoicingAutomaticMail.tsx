import { useQuery } from '@tanstack/react-query'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { DeliverySettings } from '#core/api/invoicing/mailRecords.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextArea } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { KeepMounted } from '#kit/page/KeepMounted.tsx'
import { DesignSelect } from '../parts/DesignSelect.tsx'
import { FetchError } from '../parts/FetchError.tsx'
import { ButtonRow } from '../parts/Form.tsx'
import { Hint } from '../parts/Hint.tsx'
import { useInvoicingAction } from '../parts/useInvoicingAction.ts'
import { MAX_MESSAGE_LENGTH, MailCard } from './MailCard.tsx'

const ACTIVATION_DIALOG = {
  title: 'Enviar al emitir',
  message:
    'Cada comprobante real autorizado se enviará desde tu correo configurado al destinatario confirmado del cliente. Los comprobantes de prueba no se envían. Solo activalo si tenés autorización para escribirles.',
  confirm: 'Activar envío automático',
}

const toFormValues = ({ designId, note }: DeliverySettings) => ({ designId: designId ?? '', note: note ?? '' })

type Props = { issuerId: string; setup: InvoicingSetup }

function AutomaticMailForm({ issuerId, setup, settings }: Props & { settings: DeliverySettings }) {
  const action = useInvoicingAction()
  const draft = useDraft(toFormValues(settings), { name: `envio-automatico:${issuerId}` })
  const mayChange = setup.canConnect && setup.canSend && setup.canExport

  async function save(autoSend: boolean) {
    if (autoSend && !(await confirmDialog(ACTIVATION_DIALOG))) return
    const send = async () => {
      const { designId, note } = await draft.mergeWithNewest(async () =>
        toFormValues(await invoicingApi.deliverySettings(issuerId)),
      )
      const content = { designId: designId || null, note }
      await invoicingApi.saveDeliverySettings(issuerId, { autoSend, confirmed: autoSend, ...content })
      draft.restart({})
    }
    await action.run(send)
  }

  return (
    <>
      <div>
        <p>
          {settings.autoSend
            ? `Activo desde ${settings.sender || 'una cuenta que ya no está conectada'}.`
            : 'Podés enviar el PDF automáticamente cuando ARCA autoriza el comprobante.'}
        </p>
        <Hint>
          Autorizá el correo del cliente en Automatizaciones o en su comprobante. Si falta esa dirección, lo avisamos en
          la actividad.
        </Hint>
      </div>
      <Field label="Diseño del PDF" className="@xl:max-w-80">
        <DesignSelect designs={setup.designs} disabled={!mayChange} {...draft.choice('designId')} />
      </Field>
      <Field label="Mensaje para tus clientes (opcional)">
        <TextArea
          maxLength={MAX_MESSAGE_LENGTH}
          placeholder="Adjuntamos tu comprobante. Gracias por elegirnos."
          readOnly={!mayChange}
          {...draft.field('note')}
        />
      </Field>
      {mayChange && (
        <ButtonRow>
          <ActionButton variant="dark" disabled={action.busy || !setup.canSchedule} onClick={() => save(true)}>
            {settings.autoSend ? 'Guardar envío automático' : 'Activar envío automático'}
          </ActionButton>
          {settings.autoSend && (
            <ActionButton disabled={action.busy} onClick={() => save(false)}>
              Pausar envíos automáticos
            </ActionButton>
          )}
        </ButtonRow>
      )}
      <ActionLine {...action} />
    </>
  )
}

function IssuerMailCard({ issuerId, setup }: Props) {
  const settings = useQuery({
    queryKey: ['invoicing', 'delivery-settings', issuerId],
    queryFn: () => invoicingApi.deliverySettings(issuerId),
  })
  return (
    <MailCard title="Enviar al emitir">
      {settings.isPending && <Hint role="status">Cargando preferencias…</Hint>}
      {settings.data && <AutomaticMailForm issuerId={issuerId} setup={setup} settings={settings.data} />}
      <FetchError query={settings} />
    </MailCard>
  )
}

/**
 * Settings for mailing the invoices of an issuer as soon as ARCA has authorized them. The settings of the other issuers
 * stay mounted, so that unsaved changes are not lost.
 */
export const InvoicingAutomaticMail = ({ issuerId, setup }: Props) =>
  setup.issuers.map(({ id }) => (
    <KeepMounted key={id} visible={id === issuerId}>
      <IssuerMailCard issuerId={id} setup={setup} />
    </KeepMounted>
  ))
