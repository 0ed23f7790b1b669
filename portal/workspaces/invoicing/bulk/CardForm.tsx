import type { ComponentProps } from 'react'
import { Form } from '../parts/Form.tsx'

/** The form inside a `TitledCard`. Its fields lay themselves out by its width. */
export const CardForm = (form: Omit<ComponentProps<typeof Form>, 'className'>) => (
  <Form {...form} className="@container px-4.5 pb-4.5" />
)
