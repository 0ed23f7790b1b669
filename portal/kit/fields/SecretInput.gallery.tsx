/*
 * Shows `SecretInput` empty and required, filled beside an error, and empty while a secret is
 * stored. The one-line and the multiline variant run through the same three states.
 */
import type { ComponentProps } from 'react'
import { Field } from './Field.tsx'
import { SecretInput } from './SecretInput.tsx'
import { SampleFieldGrid, Stateful } from './Stateful.fixture.tsx'

/**
 * `state` is spread after `props`, so its entries win over props of the same name.
 */
function States({ label, ...props }: Partial<ComponentProps<typeof SecretInput>> & { label: string }) {
  return (
    <SampleFieldGrid>
      <Field label={label} required>
        <Stateful initial="">{(state) => <SecretInput {...props} {...state} />}</Stateful>
      </Field>
      <Field label={label} error="El servidor no la aceptó.">
        <Stateful initial={'una clave\nde muestra'}>{(state) => <SecretInput {...props} {...state} />}</Stateful>
      </Field>
      <Field label={label} hint="Dejala vacía para conservarla.">
        <Stateful initial="">{(state) => <SecretInput {...props} {...state} stored />}</Stateful>
      </Field>
    </SampleFieldGrid>
  )
}

export const EmptyRejectedAndStored = () => <States label="Clave" />
/**
 * The filled sample contains a line break, which only this variant keeps.
 */
export const Multiline = () => <States label="Llave privada" multiline placeholder="Pegá la llave completa" />
