import { addFullStop } from '#base/text.ts'
import { safeWebUrl } from '#core/safeUrls.ts'
import { Field } from '#kit/fields/Field.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { parseQuantity } from '../../shared/figures.ts'
import { CbuInput } from '../../shared/forms/CbuInput.tsx'
import { FormCard } from '../../shared/forms/FormCard.tsx'
import { QuantityField } from '../../shared/forms/QuantityField.tsx'
import { useResetOnCompanyChange } from '../../shared/forms/useResetOnCompanyChange.ts'
import type { Writes } from '../../shared/page/useWrites.ts'
import { clientPortalApi } from '../clientPortalApi.ts'
import type { CounterpartyType } from '../records.ts'
import type { LinkToShare } from './CreatedLinkStrip.tsx'

const DEFAULT_VALID_DAYS = 30
const NO_COUNTERPARTY = { contraparteNombre: '', contraparteCuit: '' }
const NO_PAYMENT_MEANS = { cbuCobro: '', aliasCobro: '', linkPagoUrl: '' }
const BLANK = {
  ...NO_COUNTERPARTY,
  ...NO_PAYMENT_MEANS,
  tipo: 'cliente' as CounterpartyType,
  diasVigencia: String(DEFAULT_VALID_DAYS),
}

const INVALID_PAYMENT_URL =
  'El link de pago no es una dirección web. Copialo entero, por ejemplo https://mpago.la/2abc.'
const LOST_LINK_ADVICE =
  'Quizás el enlace ya se creó, pero su dirección no se puede volver a ver. Si está en la lista, revocalo y creá otro.'

/**
 * Adds "https://" if the user left it out. Without it, the customer would see no payment button. Returns undefined if
 * the text is not a URL.
 */
function addMissingHttps(typed: string) {
  if (!typed) return ''
  return /^\S+\.\S+$/.test(typed) ? (safeWebUrl(typed) ?? safeWebUrl(`https://${typed}`)) : undefined
}

export function LinkForm({ writes, onCreated }: { writes: Writes; onCreated: (link: LinkToShare) => void }) {
  const draft = useDraft(BLANK, { name: 'enlace-portal', busy: writes.running === 'link', keptAcrossViews: true })
  useResetOnCompanyChange(() => draft.fill(NO_PAYMENT_MEANS), draft.changed)

  function createLink() {
    const diasVigencia = parseQuantity(draft.values.diasVigencia) || DEFAULT_VALID_DAYS
    const linkPagoUrl = addMissingHttps(draft.values.linkPagoUrl.trim())
    if (linkPagoUrl === undefined) return writes.showError(INVALID_PAYMENT_URL)
    const send = async () => {
      const link = { ...draft.values, linkPagoUrl, diasVigencia }
      const { enlace, rutaPublica } = await clientPortalApi.crearEnlace(link, draft.confirmCompanyChange)
      onCreated({ path: rutaPublica, counterpartyName: enlace.contraparteNombre })
      draft.restart(NO_COUNTERPARTY)
      return `${addFullStop(`Enlace de portal creado para ${enlace.contraparteNombre}`)} Copialo ahora (por seguridad no se vuelve a mostrar).`
    }
    return writes.run('link', send, (notice) => notice, undefined, { advice: LOST_LINK_ADVICE })
  }

  return (
    <FormCard
      title="Generar nuevo enlace de portal"
      description="El token se cifra con SHA-256 y vence automáticamente en los días elegidos."
      writes={writes}
      name="link"
      submitLabel={
        <>
          <PlusIcon />
          Crear enlace
        </>
      }
      busyLabel="Generando…"
      onSubmit={createLink}
    >
      <Field label="Tipo de portal">
        <Select {...draft.choice('tipo')}>
          <option value="cliente">Portal de Cliente</option>
          <option value="proveedor">Portal de Proveedor</option>
        </Select>
      </Field>
      <Field label="Contraparte" className="@4xl:col-span-2">
        <TextInput {...draft.field('contraparteNombre')} required placeholder="Nombre / Razón social *" />
      </Field>
      <Field label="Identificación fiscal">
        <TextInput {...draft.field('contraparteCuit')} placeholder="CUIT" />
      </Field>
      <Field label="Cuenta de cobro">
        <CbuInput {...draft.field('cbuCobro')} placeholder="CBU para cobrar (opcional)" />
      </Field>
      <Field label="Alias de la cuenta">
        <TextInput {...draft.field('aliasCobro')} placeholder="Alias CBU" />
      </Field>
      <Field label="Pago online">
        <TextInput {...draft.field('linkPagoUrl')} inputMode="url" placeholder="Link de pago (Mercado Pago / MODO)" />
      </Field>
      <QuantityField
        label="Días de vigencia"
        placeholder="Vigencia (días)"
        fallbackQuantity={DEFAULT_VALID_DAYS}
        {...draft.field('diasVigencia')}
      />
    </FormCard>
  )
}
