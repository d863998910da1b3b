/**
 * How long dialogs, and the menus that open them, take to come and go. The framework holds the focus back until
 * a transition has ended: the first field would then take it from somebody who types in another one already.
 */
export const atOnce = 0
