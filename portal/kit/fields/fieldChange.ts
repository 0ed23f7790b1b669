type FieldValue = { value: string; name: string }

/**
 * The part of a change event that `Select` and `DateInput` pass to `onChange`. Native inputs pass it too, so the same
 * function can handle both.
 */
export type FieldChange = { target: FieldValue; currentTarget: FieldValue }

export const createFieldChangeEvent = (value: string, name = ''): FieldChange => ({
  target: { value, name },
  currentTarget: { value, name },
})
