/** Increase this number with every new release note, so that all users see the notes as unread. */
export const NOVEDADES_VERSION = 585
