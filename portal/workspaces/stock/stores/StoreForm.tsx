/*
 * Renders the form that connects an online store. The chosen platform decides which credential
 * fields are visible, and the same list decides which credentials are sent. One draft holds the
 * values for all platforms. It is reset, and the parent informed, only after the store has been
 * connected.
 */
import { Field } from '#kit/fields/Field.tsx'
import { SecretInput } from '#kit/fields/SecretInput.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { FormCard, type FormProps } from '../../shared/forms/FormCard.tsx'
import { LabelSelect } from '../../shared/forms/LabelSelect.tsx'
import { WarehouseField } from '../../shared/inventory/InventoryFields.tsx'
import { NO_CREDENTIALS, REQUIRED_CREDENTIALS, type StoreConnection, storesApi } from './storesApi.ts'

/**
 * Needs an entry for each name in `REQUIRED_CREDENTIALS`, because the form looks up the label and
 * the input by that name. Tokens, keys and secrets use `SecretInput`, while the store's ID and URL
 * stay readable.
 */
const CREDENTIAL_INPUTS = {
  storeId: { label: 'Store ID de Tiendanube', Input: TextInput },
  storeUrl: { label: 'URL HTTPS de la tienda', Input: TextInput },
  accessToken: { label: 'Access Token', Input: SecretInput },
  consumerKey: { label: 'Consumer Key', Input: SecretInput },
  consumerSecret: { label: 'Consumer Secret', Input: SecretInput },
}

export function StoreForm({ writes, onSaved }: FormProps) {
  // Starts with every credential blank, including those that the chosen platform does not use, so
  // each field has a string from the first render.
  const draft = useDraft<StoreConnection>(
    { provider: 'tiendanube', nombre: '', warehouseId: '', ...NO_CREDENTIALS },
    { name: 'tienda', busy: writes.running === 'store', keptAcrossViews: true },
  )
  // Derived on each render, so another platform changes the visible fields at once. Both `connect`
  // and the fields below read it.
  const credentialFields = REQUIRED_CREDENTIALS[draft.values.provider]

  async function connect() {
    // Send only the visible credentials. Those typed for another platform must not reach this store.
    const credentials = Object.fromEntries(credentialFields.map((name) => [name, draft.values[name]]))
    // The order of the spreads matters: the blanks overwrite everything typed, then the visible
    // credentials are put back. If a consumer key was typed for WooCommerce and Shopify is chosen
    // now, `consumerKey` is sent as '' and `storeUrl` as typed.
    const send = () => storesApi.connect({ ...draft.values, ...NO_CREDENTIALS, ...credentials })
    // Without a result from `run`, the draft stays as typed and `onSaved` is not called, so the
    // user can correct it and submit again.
    if (!(await writes.run('store', send, ({ nombre }) => `Tienda «${nombre}» conectada con credenciales cifradas.`)))
      return
    draft.reset()
    onSaved()
  }

  return (
    <FormCard
      title="Conectar Tiendanube, Shopify o WooCommerce"
      description="Las credenciales se guardan cifradas en el servidor. Al sincronizar pedidos, los SKUs coincidentes descuentan stock automáticamente."
      writes={writes}
      name="store"
      submitLabel="Conectar tienda"
      busyLabel="Conectando…"
      onSubmit={connect}
    >
      <Field label="Plataforma">
        <LabelSelect
          {...draft.choice('provider')}
          labels={{ tiendanube: 'Tiendanube', shopify: 'Shopify', woocommerce: 'WooCommerce' }}
        />
      </Field>
      <Field label="Nombre de la tienda" required>
        <TextInput {...draft.field('nombre')} />
      </Field>
      <WarehouseField label="Depósito" {...draft.field('warehouseId')} />
      {credentialFields.map((name) => {
        const { label, Input } = CREDENTIAL_INPUTS[name]
        return (
          <Field key={name} label={label} required>
            <Input {...draft.field(name)} />
          </Field>
        )
      })}
    </FormCard>
  )
}
