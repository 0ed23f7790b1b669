import { randomUUID } from 'node:crypto'
import { asList, asNumber, asRecord, asText } from '#base/values.ts'
import {
  CHANNEL_SECRET_FIELDS,
  CHANNEL_TEXT_FIELDS,
  type ChannelKind,
  type ChannelSecret,
} from '#core/api/channelRecords.ts'
import { safeWebUrl } from '#core/safeUrls.ts'
import { rejectRequest } from '../../demo.ts'
import type { StoredChannel } from './deliveries.ts'

/** The secrets with which each kind of channel can send. One of them is enough. */
const SENDING_SECRETS: Record<ChannelKind, ChannelSecret[]> = {
  whatsapp: ['token'],
  slack: ['webhook', 'token'],
  teams: ['webhook', 'bot_clave'],
  email: [],
  discord: ['webhook', 'token'],
  webhook: ['url'],
}

/**
 * Returns the channel with the values of a saved form. Clears the fields that are missing in `config`, because the form
 * omits empty fields. Keeps the stored secrets.
 */
export function parseChannel(form: Record<string, unknown>, before?: StoredChannel): StoredChannel {
  const tipo = before?.tipo ?? (asText(form.tipo) as ChannelKind)
  if (!Object.hasOwn(SENDING_SECRETS, tipo)) rejectRequest(400, 'No conocemos ese tipo de canal.')
  if ([form.webhook, form.url].some((address) => address && !safeWebUrl(address, { secureOnly: true }))) {
    rejectRequest(400, 'La dirección debe empezar con https://.')
  }
  const typed = CHANNEL_SECRET_FIELDS.filter((name) => asText(form[name]))
  const cargado = { ...before?.cargado, ...Object.fromEntries(typed.map((name) => [name, true])) }
  if (SENDING_SECRETS[tipo].length && !SENDING_SECRETS[tipo].some((name) => cargado[name])) {
    rejectRequest(400, 'Falta la dirección para los avisos, o la clave del bot.')
  }
  const config = asRecord(form.config)
  return {
    id: before?.id ?? randomUUID(),
    tipo,
    nombre: asText(form.nombre).trim() || rejectRequest(400, 'Ponele un nombre al canal.'),
    activo: before?.activo ?? true,
    config: {
      ...Object.fromEntries(CHANNEL_TEXT_FIELDS.map((name) => [name, asText(config[name]) || undefined])),
      para: config.para ? asList(config.para).map(asText) : undefined,
      puerto: asNumber(config.puerto),
      usuarios: asList(config.usuarios)
        .map(asRecord)
        .map(({ id, usuario }) => ({ id: asText(id), usuario: asText(usuario) })),
      verify_token: before?.config.verify_token,
    },
    eventos: asList(form.eventos).map(asText),
    hora_resumen: asNumber(form.hora_resumen) ?? 8,
    cargado,
    ultimo: before?.ultimo,
    fault: typed.length ? undefined : before?.fault,
  }
}

/** Returns what a channel's chat still needs. Empty if the chat works, undefined if nobody has started to set it up. */
export function missingChatSetup({ tipo, config, cargado }: StoredChannel): string | undefined {
  const needs: Partial<Record<ChannelKind, Record<string, unknown>>> = {
    whatsapp: { 'el token': cargado.token, 'el secreto de la app': cargado.app_secret },
    slack: { 'el token del bot': cargado.token, 'el secreto de firma': cargado.firma },
    teams: { 'el id de la app': config.app_id, 'la clave de la app': cargado.bot_clave },
    discord: {
      'el id de la aplicación': config.app_id,
      'la clave pública': config.public_key,
      'el token del bot': cargado.token,
    },
  }
  const parts = Object.entries(needs[tipo] ?? {})
  const missing = parts.filter(([, given]) => !given).map(([what]) => what)
  if (missing.length === parts.length) return undefined
  return missing.length ? `Falta ${missing.join(' y ')}` : ''
}
