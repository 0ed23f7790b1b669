/*
 * Checks the path from stored channel to form values to request, and the validation in between.
 * The drafts are built by `toChannelDraft`, so its defaults are tested along with the rest.
 */
import { expect, test } from 'vitest'
import type { Channel, ChannelKind } from '#core/api/channelRecords.ts'
import { type ChannelDraft, toChannelDraft, toChannelRequest, validateChannel } from './channelDraft.ts'

/**
 * The hour 0 is a valid midnight that must not turn into the default of 8. `verify_token` is in
 * the config but must not be sent back, and `cargado` says that a token is stored without giving
 * its value.
 */
const SALES: Channel = {
  id: 7,
  tipo: 'whatsapp',
  nombre: 'Ventas',
  activo: true,
  eventos: ['caja'],
  hora_resumen: 0,
  config: {
    phone_id: '109',
    plantilla: 'aviso',
    verify_token: 'of the server',
    usuarios: [{ id: '549', usuario: 'ana' }],
  },
  cargado: { token: true },
}

/**
 * Lays the typed boxes over the form's initial values, as a user would.
 */
const typed = (kind: ChannelKind, boxes: Partial<ChannelDraft>, channel?: Channel) => ({
  ...toChannelDraft(kind, channel),
  ...boxes,
})

test('an edit sends only filled fields: no emptied input, no unchanged secret, no incomplete person', () => {
  const draft = typed('whatsapp', { plantilla: '', app_secret: 'new', puerto: '0' }, SALES)
  const persons = [...draft.persons, { id: '550', usuario: '' }]
  // `toEqual` ignores keys that are `undefined`, such as `para` and the port typed as "0".
  expect(toChannelRequest({ ...draft, persons })).toEqual({
    id: 7,
    tipo: 'whatsapp',
    nombre: 'Ventas',
    eventos: ['caja'],
    hora_resumen: 0,
    app_secret: 'new',
    config: { phone_id: '109', usuarios: [{ id: '549', usuario: 'ana' }] },
  })
})

// The phone numbers cover three ends of a number: a comma, a space before "+", and a space after
// ten digits in a row.
test.each([
  ['email', 'a@x.test, b@x.test;c@x.test d@x.test ', ['a@x.test', 'b@x.test', 'c@x.test', 'd@x.test']],
  [
    'whatsapp',
    '+54 9 11 5555 0100, +54 9 351 555 0101 +5491155550102',
    ['+5491155550100', '+5493515550101', '+5491155550102'],
  ],
  ['whatsapp', '5491155550100 5491155550101', ['5491155550100', '5491155550101']],
] as const)('splits the recipients of %s typed as "%s"', (kind, para, sent) => {
  expect(toChannelRequest(typed(kind, { para })).config.para).toEqual(sent)
})

test.each([
  [typed('slack', { nombre: ' ventas ' }), { nombre: 'ch.name_taken' }],
  [typed('slack', { nombre: ' ' }), { nombre: 'ch.name_missing' }],
  [typed('slack', { webhook: 'hooks.example/T1' }), { webhook: 'ch.bad_address' }],
  [typed('webhook', { url: ' https://erp.example/avisos ' }), {}],
  [typed('whatsapp', {}, SALES), {}],
])('validates a channel %#', (draft, errors) => {
  // Two stored channels share the name "Ventas". A new channel may not take it, even in other case
  // or with spaces around it, but channel 7 may keep it.
  expect(validateChannel(draft, [SALES, { ...SALES, id: 8 }])).toEqual(errors)
})
