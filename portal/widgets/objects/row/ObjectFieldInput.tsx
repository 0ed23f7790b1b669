import type { ComponentProps } from 'react'
import type { ObjectField } from '#core/api/objectRecords.ts'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { currentRegion } from '#locale/regions.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { useTexts } from '#locale/translate.ts'
import { formatNumericValue } from '../fieldValues.ts'
import { ChoiceInput, type InputProps, READABLE_WHEN_DISABLED } from './ChoiceInput.tsx'
import { MoneyTextInput } from './MoneyTextInput.tsx'
import { ObjectRelationPicker } from './ObjectRelationPicker.tsx'

function inputPropsFor({ tipo }: ObjectField): Pick<ComponentProps<'input'>, 'type' | 'inputMode' | 'placeholder'> {
  const { codigo, idFiscal } = currentRegion()
  if (tipo === 'email') return { type: 'email' }
  if (tipo === 'telefono') return { type: 'tel' }
  if (tipo === 'numero') return { inputMode: 'decimal' }
  return tipo === 'cuit' ? { placeholder: codigo === 'AR' ? '20-12345678-6' : idFiscal } : {}
}

export function ObjectFieldInput({ field, ...input }: InputProps & { field: ObjectField }) {
  const t = useTexts(objectTexts)
  switch (field.tipo) {
    case 'fecha':
      return (
        <DateInput
          {...input}
          onChange={({ target }) => input.onChange(target.value)}
          className={READABLE_WHEN_DISABLED}
        />
      )
    case 'monto':
      return <MoneyTextInput {...input} />
    case 'relacion':
      return <ObjectRelationPicker {...input} target={field.objetivo ?? ''} />
    case 'estado':
    case 'opcion':
      return <ChoiceInput {...input} choices={field.opciones?.map((option) => [option, option]) ?? []} />
    case 'si_no':
      return (
        <ChoiceInput
          {...input}
          choices={[
            ['si', t('o.yes')],
            ['no', t('o.no')],
          ]}
        />
      )
    case 'formula':
      return (
        <TextInput
          disabled
          inputMode="decimal"
          value={input.value && formatNumericValue(field, input.value)}
          placeholder={t('o.calculated')}
          title={t('o.calculated')}
          className={READABLE_WHEN_DISABLED}
        />
      )
    default:
      return <TextInput {...input} {...inputPropsFor(field)} className={READABLE_WHEN_DISABLED} />
  }
}
