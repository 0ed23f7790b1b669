export const FILE_TOO_LARGE = 'El archivo supera el tamaño disponible.'
export const CONTENT_TOO_LARGE = 'El documento es demasiado grande para procesarlo.'
export const ACTIVE_CONTENT = 'Elegí un documento sin macros, vínculos externos ni objetos activos.'
export const DAMAGED = 'No pudimos interpretar el documento.'
