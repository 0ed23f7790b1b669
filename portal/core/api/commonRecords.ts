/** The server's id of a record. The portal only sends it back and does not interpret it. */
export type Id = string | number

/** A record to send. Its fields depend on the screen. */
export type Fields = Record<string, unknown>

/** A generated file: its URL, and the name under which to save it. */
export type Download = { descarga: string; nombre: string }

/** Another service's page on which the user grants access. */
export type AuthorizationPage = { url?: unknown }

export type PauseOrDelete = { activo: boolean } | { borrar: true }

/** A change to something that the assistant wrote and that has versions, such as a format or a script. */
export type VersionedChange = PauseOrDelete | { volver_version_anterior: true }
