export type Question = {
  title: string;
  message?: string;
  /** The button that does it, as in "Sign out". */
  action: string;
  /** Marks an action that takes something away. */
  destructive?: boolean;
  /** "Cancel" unless it reads otherwise. */
  cancel?: string;
};

export type Dialogs = {
  /** True when the user chose the action. Every other way out is a no. */
  confirm(question: Question): Promise<boolean>;
  /** Completes when the user has put the notice away. */
  tell(notice: { title: string; message?: string }): Promise<void>;
};
