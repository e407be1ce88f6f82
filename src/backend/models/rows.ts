// Made by `npx tsx tools/rowTypes.ts` from the migrations. Change those, then run it again.

export type Json = string | number | boolean | null | { [key: string]: Json | undefined } | Json[];

/** A row as the API answers it. */
export type Row<Table extends keyof Database['public']['Tables']> = Database['public']['Tables'][Table]['Row'];

export type Database = {
  public: {
    Tables: {
      profiles: {
        Row: {
          id: string;
          display_name: string;
          hex_tone: string;
          photo_path: string | null;
          created_at: string;
        };
        Insert: {
          id: string;
          display_name: string;
          hex_tone?: never;
          photo_path?: string | null;
          created_at?: string;
        };
        Update: {
          id?: string;
          display_name?: string;
          hex_tone?: never;
          photo_path?: string | null;
          created_at?: string;
        };
        Relationships: [];
      };
    };
    Views: { [_ in never]: never };
    /** What a procedure answers can also be null wherever its SQL lets it be: Postgres does not tell. */
    Functions: { [_ in never]: never };
    Enums: { [_ in never]: never };
    CompositeTypes: { [_ in never]: never };
  };
};
