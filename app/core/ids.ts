declare const kind: unique symbol

/**
 * An identifier from the server, used only for comparisons and in URLs.
 * Branded type: identifiers of different kinds of records can't be mixed up.
 */
export type Id<Kind extends string> = (string | number) & { readonly [kind]: Kind }

/** `id` of a group: in the session and as an item's owner. */
export type GroupId = Id<'group'>
/** `vrkId` of a group: in URLs of pages and requests, and in QR codes. */
export type GroupVrkId = Id<'group on the platform'>
/** `id` of a user on the auth server: for changing the password and unlocking. */
export type UserId = Id<'user'>
/** `vrkId` of a user on the platform: for everything else. */
export type UserVrkId = Id<'user on the platform'>
export type RoleId = Id<'role'>
export type CategoryId = Id<'user category'>
export type ImageId = Id<'image'>
export type ItemId = Id<'item'>
export type SkuId = Id<'sku'>
export type ContactId = Id<'contact'>
export type AddressId = Id<'contact address'>
export type FileId = Id<'document file'>
export type DeliveryNoteId = Id<'delivery note'>
export type ContractId = Id<'terms contract'>
