/** For `useLeaveCheck`, beside a `message` that says what would be lost. */
export const DISCARDING = { title: 'Descartar cambios sin guardar', confirm: 'Descartar cambios' }
