type FieldValue = { value: string; name: string }

/** The part of a native change event that handlers read, so that they work with native and custom fields. */
export type FieldChange = { target: FieldValue; currentTarget: FieldValue }

export const createFieldChange = (value: string, name = ''): FieldChange => ({
  target: { value, name },
  currentTarget: { value, name },
})
