import { randomUUID } from 'node:crypto'
import { basename } from 'node:path'
import { type ComputerAction, command, type OfficeAction } from '../computer-contract.ts'
import type { ControlledBrowser } from './controlled-browser.ts'

export type GrantedFile = { id: string; path: string }

export type FileTools = {
  runOffice(path: string, action: OfficeAction, stop: AbortSignal): Promise<{ lectura: unknown; copy?: string }>
  /** Opens a file with its default application. Resolves to an empty text, or to the system's error message. */
  openPath(path: string): Promise<string>
}

export const grantFile = (path: string): GrantedFile => ({ id: randomUUID(), path })

/** Returns what the portal and the server may know about a file: not its path. */
export const describeFile = ({ id, path }: GrantedFile) => ({ id, nombre: basename(path) })

/**
 * Returns the function that carries out the server's tasks. If a task saves a copy of a file, it is added to `files`.
 */
export function createTaskExecutor(files: GrantedFile[], browser: ControlledBrowser, tools: FileTools) {
  async function performOnFile(action: Extract<ComputerAction, { archivo: string }>, stop: AbortSignal) {
    const file = files.find(({ id }) => id === action.archivo)
    if (!file) throw new Error('Archivo no habilitado.')
    if (action.accion === 'abrir_archivo') {
      if (await tools.openPath(file.path)) throw new Error('No hay una aplicación disponible para abrir este archivo.')
      return { abierto: true, nombre: basename(file.path) }
    }
    const { lectura, copy } = await tools.runOffice(file.path, action, stop)
    stop.throwIfAborted()
    if (!copy) return { lectura }
    const granted = grantFile(copy)
    files.push(granted)
    return { lectura, copia: describeFile(granted), original_conservado: true }
  }

  async function perform(action: ComputerAction, stop: AbortSignal): Promise<object> {
    if ('archivo' in action) return performOnFile(action, stop)
    if (action.accion !== 'leer_pagina') await browser.waitForUser(stop)
    if (action.accion === 'navegar') return browser.navigate(action.url, stop)
    if (action.accion !== 'cerrar_navegador') return browser.act(action, stop)
    browser.close()
    return { cerrado: true }
  }

  return async function execute(raw: unknown, stop: AbortSignal) {
    const action = command(raw)
    stop.throwIfAborted()
    const result = await perform(action, stop)
    stop.throwIfAborted()
    return result
  }
}
