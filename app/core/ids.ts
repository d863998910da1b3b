declare const kind: unique symbol

/**
 * An identifier as the server gives it. The program only compares it and puts it into addresses;
 * its kind keeps one record's identifier from being taken for another's.
 */
export type Id<Kind extends string> = (string | number) & { readonly [kind]: Kind }

/** Of the group's record: the session and an item's owner carry it. */
export type GroupId = Id<'group'>
/** Of the group on the platform: in addresses of pages and requests, and in QR codes. */
export type GroupVrkId = Id<'group on the platform'>
/** Of the user on the auth server: password and unlocking. */
export type UserId = Id<'user'>
/** Of the user on the platform: everything else. */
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
