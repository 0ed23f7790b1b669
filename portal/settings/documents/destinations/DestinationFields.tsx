import type { DestinationAuth, DocumentDestination } from '#core/api/documentRecords.ts'
import { Field } from '#kit/fields/Field.tsx'
import { SecretInput } from '#kit/fields/SecretInput.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { Draft as Typed } from '#kit/fields/useDraft.ts'
import { documentTexts } from '#locale/texts/documents.ts'
import { useTexts } from '#locale/translate.ts'
import {
  DEFAULT_TABLES,
  DESTINATION_AUTH_KINDS,
  type DestinationDraft,
  getSecretKind,
  isSafeTableName,
  type TableKey,
  tableNameOf,
} from './destinationDraft.ts'

export type DestinationFieldsProps = Pick<Typed<DestinationDraft>, 'values' | 'field' | 'change'>

const TWO_COLUMNS = 'grid @md:grid-cols-2 grid-cols-1 gap-4'
const EXAMPLE_URL = 'https://sap.empresa.example:50000/b1s/v1'

function TableNameField({ table, label, ...form }: DestinationFieldsProps & { table: TableKey; label: string }) {
  const t = useTexts(documentTexts)
  const error = isSafeTableName(tableNameOf(form.values, table)) ? '' : t('doc.bad_table')
  return (
    <Field label={label} error={error}>
      <TextInput
        {...form.field(table)}
        ref={(input) => input?.setCustomValidity(error)}
        placeholder={DEFAULT_TABLES[table]}
        spellCheck={false}
      />
    </Field>
  )
}

export function OracleFields(form: DestinationFieldsProps) {
  const t = useTexts(documentTexts)
  return (
    <>
      <div className="grid @md:grid-cols-[2fr_6rem_1fr] grid-cols-1 gap-4">
        <Field label={t('doc.servidor')} required>
          <TextInput {...form.field('host')} placeholder="ebs.empresa.example" spellCheck={false} />
        </Field>
        <Field label={t('doc.puerto')}>
          <TextInput {...form.field('puerto')} inputMode="numeric" />
        </Field>
        <Field label={t('doc.servicio')} required>
          <TextInput {...form.field('servicio')} placeholder="PROD" spellCheck={false} />
        </Field>
      </div>
      <Field label={t('doc.empresa_col')} hint={t('doc.empresa_hint')}>
        <TextInput {...form.field('empresa')} />
      </Field>
      <div className={TWO_COLUMNS}>
        <TableNameField {...form} table="tabla_cabecera" label={t('doc.tabla_cab')} />
        <TableNameField {...form} table="tabla_lineas" label={t('doc.tabla_lin')} />
      </div>
    </>
  )
}

export function ApiFields(form: DestinationFieldsProps) {
  const t = useTexts(documentTexts)
  const auth = form.values.autenticacion
  const example = t('doc.for_example', { address: `${EXAMPLE_URL}/PurchaseInvoices` })
  return (
    <>
      <Field label={t('doc.send_to')} hint={example} required>
        <TextInput {...form.field('url')} type="url" />
      </Field>
      <Field label={t('doc.how')}>
        <Select value={auth} onChange={({ target }) => form.change({ autenticacion: target.value as DestinationAuth })}>
          {Object.entries(DESTINATION_AUTH_KINDS).map(([value, kind]) => (
            <option key={value} value={value}>
              {'product' in kind ? kind.product : t(kind.label)}
            </option>
          ))}
        </Select>
      </Field>
      {auth === 'sap_b1' && (
        <div className={TWO_COLUMNS}>
          <Field label={t('doc.login_url')} required>
            <TextInput {...form.field('login_url')} type="url" placeholder={`${EXAMPLE_URL}/Login`} />
          </Field>
          <Field label={t('doc.companydb')} required>
            <TextInput {...form.field('company_db')} spellCheck={false} />
          </Field>
        </div>
      )}
      {auth === 'encabezado' && (
        <Field label={t('doc.header_name')} required>
          <TextInput {...form.field('encabezado')} placeholder="x-api-key" spellCheck={false} />
        </Field>
      )}
    </>
  )
}

export function CredentialFields({
  stored,
  ...form
}: DestinationFieldsProps & { stored: DocumentDestination['credenciales'] }) {
  const t = useTexts(documentTexts)
  const secretKind = getSecretKind(form.values.tipo, form.values.autenticacion)
  if (!secretKind) return null
  if (secretKind === 'token') {
    return (
      <Field label={t('doc.token_api')} hint={stored?.token_cargado && t('doc.kept_m')}>
        <SecretInput {...form.field('token')} stored={stored?.token_cargado} />
      </Field>
    )
  }
  return (
    <div className={TWO_COLUMNS}>
      <Field label={t('doc.usuario')}>
        <TextInput {...form.field('usuario')} spellCheck={false} />
      </Field>
      <Field label={t('doc.clave')} hint={stored?.clave_cargada && t('doc.kept')}>
        <SecretInput {...form.field('clave')} stored={stored?.clave_cargada} />
      </Field>
    </div>
  )
}
