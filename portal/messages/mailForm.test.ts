import { expect, test } from 'vitest'
import { emptyMailForm, mailDraftToForm, mailFormToPayload } from './mailForm.ts'

test('an edited draft is saved with its addresses as lists, its version and its attachments', () => {
  const draft = { ...emptyMailForm(), id: 'd', version: 3, to: ['a@x', 'b@x'], cc: [], attachments: [{ id: 'f' }] }
  const form = mailDraftToForm(draft)
  const payload = mailFormToPayload({ ...form, to: `${form.to}; c@x,, ` }, draft)
  expect(payload).toMatchObject({ to: ['a@x', 'b@x', 'c@x'], cc: [], draft: 'd', version: 3, attachments: ['f'] })
  expect(mailFormToPayload(form)).not.toHaveProperty('draft')
})
