import { useQuery } from '@tanstack/react-query'
import type { EditedAnnouncement } from '#core/api/systemRecords.ts'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextArea, TextInput } from '#kit/fields/TextInput.tsx'
import { organizationsQuery } from '../systemQueries.ts'
import { DateTimeField } from './DateTimeField.tsx'

type Props = { form: EditedAnnouncement; change: (fields: Partial<EditedAnnouncement>) => void }

function AudienceField({ form: { org }, change }: Props) {
  const { data: known = [], isError } = useQuery(organizationsQuery)
  // Add the chosen company if the list lacks it. Otherwise the select would show "Todas las empresas".
  const isListed = org == null || known.some(({ id }) => String(id) === String(org))
  const companies = isListed ? known : [...known, { id: org, name: `Empresa ${org}` }]
  return (
    <Field label="Audiencia" hint={isError && 'No pudimos cargar las empresas.'}>
      <Select
        value={org}
        onChange={({ target }) => change({ org: companies.find(({ id }) => String(id) === target.value)?.id ?? null })}
      >
        <option value="">Todas las empresas</option>
        {renderOptions(companies.map(({ id, name }) => [id, name]))}
      </Select>
    </Field>
  )
}

/** Use another `key` for each announcement, because the date fields read their value only when they mount. */
export function AnnouncementFields({ form, change }: Props) {
  return (
    <>
      <Field label="Título">
        <TextInput maxLength={100} value={form.title} onChange={(title) => change({ title })} />
      </Field>
      <Field label="Mensaje">
        <TextArea maxLength={1000} value={form.body} onChange={(body) => change({ body })} />
      </Field>
      <Field label="Ejemplo">
        <TextArea maxLength={500} value={form.example} onChange={(example) => change({ example })} />
      </Field>
      <Field label="Texto del botón">
        <TextInput maxLength={100} value={form.label} onChange={(label) => change({ label })} />
      </Field>
      <div className="grid @xl:grid-cols-2 grid-cols-1 gap-3">
        <Field label="Destino">
          <Select value={form.href} onChange={({ target }) => change({ href: target.value })}>
            <option value="/">Conversaciones</option>
            <option value="/facturacion">Facturación</option>
            <option value="/conciliacion">Conciliación</option>
            <option value="/conexiones/">Conexiones</option>
          </Select>
        </Field>
        <AudienceField form={form} change={change} />
        <DateTimeField
          name="Desde"
          defaultTime="00:00"
          initial={form.starts}
          onChange={(starts) => change({ starts })}
        />
        <DateTimeField name="Hasta" defaultTime="23:59" initial={form.ends} onChange={(ends) => change({ ends })} />
      </div>
      <Checkbox
        label="Publicado · mostrar a la audiencia elegida"
        checked={form.published}
        onChange={(published) => change({ published })}
      />
    </>
  )
}
