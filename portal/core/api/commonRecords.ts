/** The server's key of a record. It is only ever handed back. */
export type Id = string | number

/** A record whose fields the screen that sends it decides. */
export type Fields = Record<string, unknown>

/** A generated file: its link, and the name to save it under. */
export type Download = { descarga: string; nombre: string }

/** Another service's page on which the user grants access. */
export type AuthorizationPage = { url?: unknown }

export type PauseOrDelete = { activo: boolean } | { borrar: true }

/** For what the assistant wrote and keeps versions of. */
export type VersionedChange = PauseOrDelete | { volver_version_anterior: true }
