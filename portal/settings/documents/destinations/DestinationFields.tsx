import type { DestinationAuth, DocumentDestination } from '#core/api/documentRecords.ts'
import { Field } from '#kit/fields/Field.tsx'
import { SecretInput } from '#kit/fields/SecretInput.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { documentTexts } from '#locale/texts/documents.ts'
import { useTexts } from '#locale/translate.ts'
import {
  DEFAULT_TABLES,
  DESTINATION_AUTH_KINDS,
  type Draft,
  isTableName,
  secretAsked,
  type Table,
  tableOf,
} from './destinationDraft.ts'

export type FieldsProps = { draft: Draft; change: (fields: Partial<Draft>) => void }
type TextField = { [Key in keyof Draft]: string extends Draft[Key] ? Key : never }[keyof Draft]

const PAIR = 'grid @md:grid-cols-2 grid-cols-1 gap-4'
const SERVICE_LAYER = 'https://sap.empresa.example:50000/b1s/v1'

const boxOf = ({ draft, change }: FieldsProps, key: TextField) => ({
  value: draft[key],
  onChange: (text: string) => change({ [key]: text }),
})

function TableField({ table, label, ...form }: FieldsProps & { table: Table; label: string }) {
  const t = useTexts(documentTexts)
  const error = isTableName(tableOf(form.draft, table)) ? '' : t('doc.bad_table')
  return (
    <Field label={label} error={error}>
      <TextInput
        {...boxOf(form, table)}
        ref={(box) => box?.setCustomValidity(error)}
        placeholder={DEFAULT_TABLES[table]}
        spellCheck={false}
      />
    </Field>
  )
}

export function OracleFields(form: FieldsProps) {
  const t = useTexts(documentTexts)
  return (
    <>
      <div className="grid @md:grid-cols-[2fr_6rem_1fr] grid-cols-1 gap-4">
        <Field label={t('doc.servidor')} required>
          <TextInput {...boxOf(form, 'host')} placeholder="ebs.empresa.example" spellCheck={false} />
        </Field>
        <Field label={t('doc.puerto')}>
          <TextInput {...boxOf(form, 'puerto')} inputMode="numeric" />
        </Field>
        <Field label={t('doc.servicio')} required>
          <TextInput {...boxOf(form, 'servicio')} placeholder="PROD" spellCheck={false} />
        </Field>
      </div>
      <Field label={t('doc.empresa_col')} hint={t('doc.empresa_hint')}>
        <TextInput {...boxOf(form, 'empresa')} />
      </Field>
      <div className={PAIR}>
        <TableField {...form} table="tabla_cabecera" label={t('doc.tabla_cab')} />
        <TableField {...form} table="tabla_lineas" label={t('doc.tabla_lin')} />
      </div>
    </>
  )
}

export function ApiFields(form: FieldsProps) {
  const t = useTexts(documentTexts)
  const auth = form.draft.autenticacion
  const example = t('doc.for_example', { address: `${SERVICE_LAYER}/PurchaseInvoices` })
  return (
    <>
      <Field label={t('doc.send_to')} hint={example} required>
        <TextInput {...boxOf(form, 'url')} type="url" />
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
        <div className={PAIR}>
          <Field label={t('doc.login_url')} required>
            <TextInput {...boxOf(form, 'login_url')} type="url" placeholder={`${SERVICE_LAYER}/Login`} />
          </Field>
          <Field label={t('doc.companydb')} required>
            <TextInput {...boxOf(form, 'company_db')} spellCheck={false} />
          </Field>
        </div>
      )}
      {auth === 'encabezado' && (
        <Field label={t('doc.header_name')} required>
          <TextInput {...boxOf(form, 'encabezado')} placeholder="x-api-key" spellCheck={false} />
        </Field>
      )}
    </>
  )
}

export function AccessFields({ stored, ...form }: FieldsProps & { stored: DocumentDestination['credenciales'] }) {
  const t = useTexts(documentTexts)
  const asked = secretAsked(form.draft.tipo, form.draft.autenticacion)
  if (!asked) return null
  if (asked === 'token') {
    return (
      <Field label={t('doc.token_api')} hint={stored?.token_cargado && t('doc.kept_m')}>
        <SecretInput {...boxOf(form, 'token')} stored={stored?.token_cargado} />
      </Field>
    )
  }
  return (
    <div className={PAIR}>
      <Field label={t('doc.usuario')}>
        <TextInput {...boxOf(form, 'usuario')} spellCheck={false} />
      </Field>
      <Field label={t('doc.clave')} hint={stored?.clave_cargada && t('doc.kept')}>
        <SecretInput {...boxOf(form, 'clave')} stored={stored?.clave_cargada} />
      </Field>
    </div>
  )
}
