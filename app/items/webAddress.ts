/** What the user wrote down as an item's address, as something that a browser opens. */
export const webAddress = (text: string) => encodeURI(text.startsWith('http') ? text : `http://${text}`)
