/*
 * Checks the pipeline's rules without rendering anything: which tasks a filter keeps, how the CSV
 * file is written, and how typed values become the body of a new deal or the changed fields of a
 * stored one.
 */
import { expect, test } from 'vitest'
import { formatCsv } from '#locale/csv.ts'
import { pickChangedFields, toDealBody, toDealDraft } from './deal/dealDraft.ts'
import { sampleCrmActivity, sampleCrmDeal, TODAY } from './pipeline.fixture.ts'
import { createDealsCsv, filterActivities } from './pipelineRules.ts'

/**
 * Covers the day before `TODAY`, the day itself, the day after, and no date. The date of `ticked`
 * has passed as well, which shows that a finished task is not overdue.
 */
const ACTIVITIES = [
  sampleCrmActivity('late', { dueDate: '2026-05-09', dealId: 'a' }),
  sampleCrmActivity('now', { dueDate: TODAY, dealId: 'a' }),
  sampleCrmActivity('soon', { dueDate: '2026-05-11', dealId: 'b' }),
  sampleCrmActivity('undated'),
  sampleCrmActivity('ticked', { dueDate: '2026-05-01', dealId: 'a', done: true }),
]

test.each([
  ['pending', 'late now soon undated'],
  ['overdue', 'late'],
  ['today', 'now'],
  ['done', 'ticked'],
  ['all', 'late now soon undated ticked'],
] as const)('the filter %s keeps: %s', (filter, ids) => {
  // Comparing the ids as an array also checks that filtering keeps the order.
  expect(filterActivities(ACTIVITIES, filter, TODAY).map(({ id }) => id)).toEqual(ids.split(' '))
})

test('the CSV file quotes every cell and has decimal points', () => {
  const { name, lines, dialect } = createDealsCsv([sampleCrmDeal('a', { title: 'Caja de 12"; doble' })], 'ARS')
  expect(name).toBe('pipeline-crm-ars.csv')
  // Index 1 is the first deal, after the headers. The quote in the title is doubled, the semicolon
  // stays inside its cell, and 150,050 cents become 1500.50.
  expect(formatCsv(lines, dialect).split('\r\n')[1]).toBe(
    '"Caja de 12""; doble";"";"Prospecto";"ARS";"1500.50";"15";"225.08";"";"";""',
  )
})

test.each([
  [{}, { stage: 'proposal', probability: 60, currency: 'USD', amountCents: 0, expectedClose: null }],
  [{ probability: 120 }, { probability: 100 }],
  [{ probability: -5 }, { probability: 0 }],
  [{ probability: 33.6 }, { probability: 34 }],
  [{ prospect: ' Sur ' }, { customerId: null, customerName: 'Sur' }],
  [
    { prospect: 'Sur', customer: { id: 'c-1', name: 'Norte' } },
    { customerId: 'c-1', customerName: 'Norte' },
  ],
])('a new deal with %j is sent as %j', (typed, sent) => {
  // The typed values are laid over the draft of an empty deal. `toMatchObject` compares only the
  // listed fields, so each case names just those it is about.
  expect(toDealBody({ ...toDealDraft({ stage: 'proposal' }, 'USD'), ...typed })).toMatchObject(sent)
})

test.each([
  [{ notes: 'Pide 30 días' }, { notes: 'Pide 30 días' }],
  // The default probability of the new stage may be the same as the deal's previous one, so it must be sent too.
  [{ stage: 'won' as const }, { stage: 'won', probability: 15 }],
  [{ currency: 'USD' }, { currency: 'USD', amountCents: 150_050 }],
  [{ prospect: 'Sur' }, { customerName: 'Sur', customerId: null }],
  [{}, {}],
])("a stored deal changed by %j sends only %j, so that a colleague's changes are kept", (typed, sent) => {
  // Serves both as the draft before typing and as the baseline, like `initialValues` in the
  // drawer.
  const opened = toDealDraft(sampleCrmDeal('a'), 'ARS')
  const body = toDealBody({ ...opened, ...typed })
  // `toDealBody` can return undefined, so the `&&` is needed for the types. An undefined body
  // would fail the comparison, even where `{}` is expected.
  expect(body && pickChangedFields(opened, body)).toEqual(sent)
})
