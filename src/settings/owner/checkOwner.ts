/** Whether the user runs this service. Nobody does until there is something to run it with. */
export const checkOwner = async (): Promise<'owner' | 'not-owner'> => 'not-owner';
