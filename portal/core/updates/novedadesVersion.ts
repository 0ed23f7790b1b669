/** Raise it with every new release note: the notes then show as unread for everybody. */
export const NOVEDADES_VERSION = 585
